/** A browser has begun to take a file by then. */
const aWhile = 60_000

/**
 * On a phone the diary runs in a Debian of its own, whose folders and programs are none of the phone's: there the browser
 * puts a file among the phone's downloads, from where every program can open it. Answers whether this is a phone.
 */
export function downloadToPhone(file: File | string, name: string): boolean {
  if (!navigator.userAgent.includes('Android')) return false
  const anchor = document.createElement('a')
  anchor.href = file instanceof File ? URL.createObjectURL(file) : file
  anchor.download = name
  anchor.click()
  setTimeout(() => URL.revokeObjectURL(anchor.href), aWhile)
  return true
}
