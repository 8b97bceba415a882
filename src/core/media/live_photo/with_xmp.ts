const head = Buffer.from('http://ns.adobe.com/xap/1.0/\0')
const longest = 65_533

/** The same JPEG with another description of itself; the picture is not touched. */
export function withXmp(jpeg: Buffer, xmp: string): Buffer {
  const text = Buffer.concat([head, Buffer.from(xmp)])
  if (text.length > longest) throw new Error('This photo has no room for a description of its film')
  const own = Buffer.concat([Buffer.from([0xff, 0xe1, 0, 0]), text])
  own.writeUInt16BE(text.length + 2, 2)

  const others: Buffer[] = []
  let at = 2
  // The description stands behind what the camera wrote, before everything that belongs to the picture.
  while (jpeg[at] === 0xff && (jpeg[at + 1] === 0xe0 || jpeg[at + 1] === 0xe1)) {
    const next = at + 2 + jpeg.readUInt16BE(at + 2)
    if (
      !jpeg
        .subarray(at + 4, next)
        .subarray(0, head.length)
        .equals(head)
    )
      others.push(jpeg.subarray(at, next))
    at = next
  }
  return Buffer.concat([jpeg.subarray(0, 2), ...others, own, jpeg.subarray(at)])
}
