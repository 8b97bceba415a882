/** A name from outside as a name in our folder: never a path, never empty, never too long for a disk. */
export function safeFileName(name: string): string {
  // biome-ignore lint/suspicious/noControlCharactersInRegex: control characters are what must go
  const base = name.replace(/^.*[/\\]/s, '').replace(/[\u0000-\u001f\u007f]/g, '')
  if (base === '' || base === '.' || base === '..') return 'file'
  const extension = /\.[^.]{1,16}$/.exec(base)?.[0] ?? ''
  let stem = base.slice(0, base.length - extension.length)
  while (Buffer.byteLength(stem + extension) > 200) stem = [...stem].slice(0, -1).join('')
  return stem + extension
}
