import { NavigationHelper } from '#app/navigation/navigation_helper.ts'

/** Opens a page with all controls, for developers. Run `dispatchEvent(new Event('GalleryPage'))` in the browser's console. */
export function openComponentGalleryFromConsole(): () => void {
  const open = () => void NavigationHelper.goGallery()
  window.addEventListener('GalleryPage', open)
  return () => window.removeEventListener('GalleryPage', open)
}
