/** What a photo says of the film behind its picture. */
export interface EmbeddedVideoInfo {
  /** 1 tells only how long the film is, 2 lists all that lies in the file. */
  readonly version: 1 | 2
  /** From the film's first byte to the end of the file. */
  readonly length: number
  /** The moment of the film that the picture shows, in microseconds. */
  readonly time: number
}

/** Undefined for an ordinary photo. They may be older than the file: an editor can have cut the film off. */
export function readEmbeddedVideoInfo(xmp: string): EmbeddedVideoInfo | undefined {
  const time = (name: string) => Math.max(0, Number(valueIn(xmp, name) ?? 0)) || 0
  if (valueIn(xmp, 'MotionPhoto') === '1') {
    const items = xmp.split('<rdf:li').slice(1)
    const film = items.findIndex((item) => valueIn(item, 'Semantic') === 'MotionPhoto')
    const length = film < 0 ? 0 : items.slice(film).reduce((sum, item) => sum + lengthIn(item, 'Length'), 0)
    if (length > 0) return { version: 2, length, time: time('MotionPhotoPresentationTimestampUs') }
  }
  const length = valueIn(xmp, 'MicroVideo') === '1' ? lengthIn(xmp, 'MicroVideoOffset') : 0
  return length > 0 ? { version: 1, length, time: time('MicroVideoPresentationTimestampUs') } : undefined
}

/** The same description with the marks of this film in place of any other. */
export function withEmbeddedVideoInfo(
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

/** Programs write a value as an attribute or as an element, under a prefix of their choice. */
function valueIn(xmp: string, name: string): string | undefined {
  return new RegExp(`:${name}(?:=["']|>)\\s*([^"'<\\s]*)`).exec(xmp)?.[1]
}

function lengthIn(xmp: string, name: string): number {
  const length = Number(valueIn(xmp, name) ?? 0)
  return Number.isSafeInteger(length) && length > 0 ? length : 0
}
