import { NavigationHelper } from '#app/navigation/navigation_helper.ts'

/** Only those who build the diary want to see its controls; they say `dispatchEvent(new Event('GalleryPage'))` in the console. */
export function listenForGallery(): () => void {
  const open = () => void NavigationHelper.goGallery()
  window.addEventListener('GalleryPage', open)
  return () => window.removeEventListener('GalleryPage', open)
}
