import { media } from '#app/bridge/media.ts'

/**
 * On a phone the diary runs in a Debian of its own, whose folders and programs are none of the phone's: there the browser
 * puts a file among the phone's downloads, from where every program can open it. Answers whether this is a phone.
 */
export function handToPhone(path: string, name: string): boolean {
  if (!navigator.userAgent.includes('Android')) return false
  const anchor = document.createElement('a')
  anchor.href = media.url(path)
  anchor.download = name
  anchor.click()
  return true
}
