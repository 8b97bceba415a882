/** Time in ms after which the browser has surely begun to read the downloaded file. */
const maxReadDelay = 60_000

/**
 * On an Android phone the app runs in a separate Debian system, whose files the phone's own apps can't open. So the browser
 * saves a copy in the phone's downloads. Returns whether this is such a phone.
 */
export function copyToAndroidDownloads(file: File | string, name: string): boolean {
  if (!navigator.userAgent.includes('Android')) return false
  const anchor = document.createElement('a')
  anchor.href = file instanceof File ? URL.createObjectURL(file) : file
  anchor.download = name
  anchor.click()
  setTimeout(() => URL.revokeObjectURL(anchor.href), maxReadDelay)
  return true
}
