import { NavigationHelper } from '#app/navigation/navigation_helper.ts'

/**
 * Lets developers open a page that shows all buttons, fields and dialogs of the app. Run `dispatchEvent(new
 * Event('GalleryPage'))` in the browser's console.
 */
export function openComponentGalleryFromConsole(): () => void {
  const open = () => void NavigationHelper.goGallery()
  window.addEventListener('GalleryPage', open)
  return () => window.removeEventListener('GalleryPage', open)
}
