/** Information in the XMP data of a live photo about the video that its file contains. */
interface EmbeddedVideoInfo {
  /**
   * Format of the information: version 1 has only the length of the video, version 2 lists everything that the file contains.
   */
  readonly version: 1 | 2
  /** Number of bytes from the start of the video to the end of the file. */
  readonly length: number
  /** The time in the video at which the picture was taken, in microseconds. */
  readonly time: number
}

/**
 * Reads the information about an embedded video from the XMP data of a photo. Returns undefined for an ordinary photo. The
 * information may be outdated, because photo editors can remove the video without updating it.
 */
export function readEmbeddedVideoInfo(xmp: string): EmbeddedVideoInfo | undefined {
  const time = (name: string) => Math.max(0, Number(readValue(xmp, name) ?? 0)) || 0
  if (readValue(xmp, 'MotionPhoto') === '1') {
    const items = xmp.split('<rdf:li').slice(1)
    const videoIndex = items.findIndex((item) => readValue(item, 'Semantic') === 'MotionPhoto')
    const length =
      videoIndex < 0 ? 0 : items.slice(videoIndex).reduce((sum, item) => sum + readLength(item, 'Length'), 0)
    if (length > 0) return { version: 2, length, time: time('MotionPhotoPresentationTimestampUs') }
  }
  const length = readValue(xmp, 'MicroVideo') === '1' ? readLength(xmp, 'MicroVideoOffset') : 0
  return length > 0 ? { version: 1, length, time: time('MicroVideoPresentationTimestampUs') } : undefined
}

/** Returns XMP data that describe this embedded video. Information about any other video is removed from them. */
export function writeEmbeddedVideoInfo(
  xmp: string,
  { length, time }: Omit<EmbeddedVideoInfo, 'version'>,
): string {
  const description = `<rdf:Description rdf:about="" xmlns:Camera="http://ns.google.com/photos/1.0/camera/" \
xmlns:Container="http://ns.google.com/photos/1.0/container/" xmlns:Item="http://ns.google.com/photos/1.0/container/item/" \
Camera:MotionPhoto="1" Camera:MotionPhotoVersion="1" Camera:MotionPhotoPresentationTimestampUs="${time}">\
<Container:Directory><rdf:Seq>\
<rdf:li rdf:parseType="Resource"><Container:Item Item:Mime="image/jpeg" Item:Semantic="Primary"/></rdf:li>\
<rdf:li rdf:parseType="Resource"><Container:Item Item:Mime="video/mp4" Item:Semantic="MotionPhoto" Item:Length="${length}"/></rdf:li>\
</rdf:Seq></Container:Directory></rdf:Description>`
  const others = xmp
    .replace(/\s\w+:(MotionPhoto|MicroVideo)\w*="[^"]*"/g, '')
    .replace(/<(\w+:(?:MotionPhoto|MicroVideo)\w*)>[^<]*<\/\1>/g, '')
    .replace(/<(\w+):Directory>.*?<\/\1:Directory>/gs, '')
  const end = others.lastIndexOf('</rdf:RDF>')
  return end < 0
    ? `<x:xmpmeta xmlns:x="adobe:ns:meta/"><rdf:RDF xmlns:rdf="http://www.w3.org/1999/02/22-rdf-syntax-ns#">${description}</rdf:RDF></x:xmpmeta>`
    : others.slice(0, end) + description + others.slice(end)
}

/** Reads a value from XMP data. Programs write it as an attribute or as an element, with any prefix. */
function readValue(xmp: string, name: string): string | undefined {
  return new RegExp(`:${name}(?:=["']|>)\\s*([^"'<\\s]*)`).exec(xmp)?.[1]
}

function readLength(xmp: string, name: string): number {
  const length = Number(readValue(xmp, name) ?? 0)
  return Number.isSafeInteger(length) && length > 0 ? length : 0
}
