const xmpHeader = Buffer.from('http://ns.adobe.com/xap/1.0/\0')
const maxSegmentLength = 65_533

/** Returns a JPEG whose XMP data are replaced. The picture itself doesn't change. */
export function replaceXmp(jpeg: Buffer, xmp: string): Buffer {
  const text = Buffer.concat([xmpHeader, Buffer.from(xmp)])
  if (text.length > maxSegmentLength) throw new Error('The XMP data are too long for a JPEG')
  const xmpSegment = Buffer.concat([Buffer.from([0xff, 0xe1, 0, 0]), text])
  xmpSegment.writeUInt16BE(text.length + 2, 2)

  const otherSegments: Buffer[] = []
  let position = 2
  // In a JPEG, the XMP segment follows the metadata of the camera, and precedes everything that belongs to the picture.
  while (jpeg[position] === 0xff && (jpeg[position + 1] === 0xe0 || jpeg[position + 1] === 0xe1)) {
    const next = position + 2 + jpeg.readUInt16BE(position + 2)
    if (
      !jpeg
        .subarray(position + 4, next)
        .subarray(0, xmpHeader.length)
        .equals(xmpHeader)
    )
      otherSegments.push(jpeg.subarray(position, next))
    position = next
  }
  return Buffer.concat([jpeg.subarray(0, 2), ...otherSegments, xmpSegment, jpeg.subarray(position)])
}
