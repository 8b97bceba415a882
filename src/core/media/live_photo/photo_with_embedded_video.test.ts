/*
 * Checks splitting, detecting and merging of live photos on real files. Each test builds a small
 * JPEG in a test folder, gives it XMP data that announce a video, and appends video bytes that may
 * or may not match them. The results are compared byte for byte, or pixel by pixel where merging
 * has to rewrite the XMP data.
 */
import { appendFile, readFile, stat, truncate, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import sharp from 'sharp'
import { expect, test } from 'vitest'
import { testFolder } from '#core/files/test_folder.ts'
import { heicPhoto } from '#core/pictures/test_pictures.ts'
import { SarnicLivePhoto } from './photo_with_embedded_video.ts'

/**
 * Detection looks for `ftyp` at bytes 4 to 7 of the video, so the start must look like this. With
 * 12 bytes of header and 5000 of filler, the length is 5012.
 */
const video = Buffer.concat([Buffer.from('\0\0\0\x18ftypmp42', 'latin1'), Buffer.alloc(5000, 7)])

/**
 * The description's start tag is left open before `info`, so `info` must supply the closing `>`
 * itself, after any attributes and before any child elements.
 */
const xmpOf = (info: string) => `<x:xmpmeta xmlns:x="adobe:ns:meta/">
<rdf:RDF xmlns:rdf="http://www.w3.org/1999/02/22-rdf-syntax-ns#"><rdf:Description rdf:about=""
 xmlns:GCamera="http://ns.google.com/photos/1.0/camera/" xmlns:Container="http://ns.google.com/photos/1.0/container/"
 xmlns:Item="http://ns.google.com/photos/1.0/container/item/" ${info}</rdf:Description></rdf:RDF></x:xmpmeta>`

const microVideoTags = `GCamera:MicroVideo="1" GCamera:MicroVideoOffset="${video.length}" GCamera:MicroVideoPresentationTimestampUs="1500">`
/**
 * Values are written as elements here, and as attributes in the older format, because the reader
 * accepts both. The timestamp of -1 must be read as 0. Lengths are summed from the `MotionPhoto`
 * item onwards, which gives 5012.
 */
const motionPhotoTags = `>
  <GCamera:MotionPhoto>1</GCamera:MotionPhoto>
  <GCamera:MotionPhotoPresentationTimestampUs>-1</GCamera:MotionPhotoPresentationTimestampUs>
  <Container:Directory><rdf:Seq>
   <rdf:li rdf:parseType="Resource"><Container:Item Item:Semantic="Primary" Item:Length="0"/></rdf:li>
   <rdf:li rdf:parseType="Resource"><Container:Item Item:Semantic="MotionPhoto" Item:Length="${video.length}"/></rdf:li>
  </rdf:Seq></Container:Directory>`

/**
 * Without `info` the JPEG gets no XMP data. `parts` holds only target paths: nothing exists there
 * until a test writes or splits something.
 */
async function createPhoto(info?: string) {
  const folder = await testFolder()
  const at = (name: string) => join(folder, name)
  const picture = sharp({ create: { width: 60, height: 40, channels: 3, background: '#7a5' } }).jpeg()
  await (info ? picture.withXmp(xmpOf(info)) : picture).toFile(at('a.jpg'))
  return { at, parts: { imgPath: at('still.jpg'), videoPath: at('film.mp4') } }
}

test.each([
  ['older', microVideoTags, { version: 1, isMotionPhotoVersion: false, videoPresentationTimestampUs: 1500 }],
  ['newer', motionPhotoTags, { version: 2, isMotionPhotoVersion: true, videoPresentationTimestampUs: 0 }],
])('splits and merges a live photo with %s metadata without loss', async (_, info, expected) => {
  const { at, parts } = await createPhoto(info)
  await appendFile(at('a.jpg'), video)
  expect(await SarnicLivePhoto.decodeLivePhoto(at('a.jpg'), parts)).toMatchObject({ type: 1, ...expected })
  expect(await readFile(parts.videoPath)).toEqual(video)
  expect((await stat(parts.imgPath)).size).toBe((await stat(at('a.jpg'))).size - video.length)
  // Merging must work from the separated picture and from the whole file, whose old video is cut
  // off first. The XMP data already announce the right length, so they stay as they are and the
  // time of 0 passed here is not written.
  for (const imgPath of [parts.imgPath, at('a.jpg')]) {
    await SarnicLivePhoto.mergeLivePhoto({ ...parts, imgPath }, 0, at('whole.jpg'))
    expect(await readFile(at('whole.jpg'))).toEqual(await readFile(at('a.jpg')))
  }
})

// Each photo fails a different check: the first has a video but no XMP data, the second has XMP
// data but no video, the third has other bytes where `ftyp` should be, and the last is cut to 10
// bytes, so its metadata can't be read.
test('detects no live photo in ordinary and damaged photos', async () => {
  const plain = await createPhoto()
  await appendFile(plain.at('a.jpg'), video)
  // The video was removed from these photos, but their XMP data still describe it.
  const edited = await createPhoto(motionPhotoTags)
  const replaced = await createPhoto(microVideoTags)
  await appendFile(replaced.at('a.jpg'), Buffer.alloc(video.length, 1))
  const broken = await createPhoto(microVideoTags)
  await truncate(broken.at('a.jpg'), 10)
  for (const { at, parts } of [plain, edited, replaced, broken]) {
    expect(await SarnicLivePhoto.isLivePhotoFile(at('a.jpg'))).toBe(false)
    expect(await SarnicLivePhoto.decodeLivePhoto(at('a.jpg'), parts)).toMatchObject({ type: 0, version: 0 })
  }
})

test('merges a picture and a video into a live photo with the same pixels', async () => {
  for (const tags of [
    undefined,
    motionPhotoTags,
    'xmlns:dc="http://purl.org/dc/elements/1.1/" dc:rights="Ola">',
  ]) {
    const { at, parts } = await createPhoto(tags)
    // Nine more bytes make the video 5021 long. That differs from the 5012 in `motionPhotoTags`,
    // so the merge must replace the existing information instead of keeping it.
    await writeFile(parts.videoPath, Buffer.concat([video, Buffer.alloc(9)]))
    await SarnicLivePhoto.mergeLivePhoto({ ...parts, imgPath: at('a.jpg') }, 2500, at('whole.jpg'))
    // The video is extracted to another path, so that the input of the merge remains available for
    // the comparison.
    const info = await SarnicLivePhoto.decodeLivePhoto(at('whole.jpg'), { ...parts, videoPath: at('b.mp4') })
    expect(info).toMatchObject({ type: 1, version: 2, videoPresentationTimestampUs: 2500 })
    expect(await readFile(at('b.mp4'))).toEqual(await readFile(parts.videoPath))
    const pixels = (path: string) => sharp(path).raw().toBuffer()
    expect(await pixels(at('whole.jpg'))).toEqual(await pixels(at('a.jpg')))
    // A rights entry that has nothing to do with the video must survive the rewriting.
    expect((await sharp(at('whole.jpg')).metadata()).xmpAsString).toContain(
      tags?.includes('Ola') ? 'Ola' : 'Motion',
    )
  }
})

test('extracts the video of a HEIC live photo', async () => {
  const { at, parts } = await createPhoto()
  const xmp = Buffer.from(xmpOf(motionPhotoTags))
  // For HEIC the XMP data are searched as plain text, so appending them to a sample picture is
  // enough. The video then starts right after them, at `still.length`.
  const still = Buffer.concat([await readFile(heicPhoto), xmp])
  await writeFile(at('a.heic'), Buffer.concat([still, video]))
  expect(await SarnicLivePhoto.decodeLivePhoto(at('a.heic'), parts)).toMatchObject({
    type: 1,
    version: 2,
    videoOffset: still.length,
  })
  expect(await readFile(parts.videoPath)).toEqual(video)
  // The XMP data still announce 5012 bytes of video, but none follow, so they must not be
  // believed.
  await writeFile(at('still.heic'), still)
  expect(await SarnicLivePhoto.isLivePhotoFile(at('still.heic'))).toBe(false)
})
