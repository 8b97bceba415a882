import { renderToStaticMarkup } from 'react-dom/server'
import { expect, test } from 'vitest'
import { DiaryMedia } from '#common/records/media/diary_media.ts'
import { MediaGroupData } from '#common/records/media/media_group_data.ts'
import { EmbeddedMedias } from './embedded_medias.tsx'

test('files keep their own style when another file of the group is missing', () => {
  const group = MediaGroupData.of({
    mediaKeys: ['missing.pdf', 'plain.pdf', 'framed.pdf'],
    mediaType: 'file',
    mediaStyles: { 'plain.pdf': 'border: none', 'framed.pdf': 'border: 1px solid #ccc' },
  })
  const medias = ['framed.pdf', 'plain.pdf'].map((path) =>
    DiaryMedia.of({ name: path, path, mediaType: 'file' }),
  )
  const embed = { 'media-group': MediaGroupData.toJsonText(group) }
  const html = renderToStaticMarkup(<EmbeddedMedias embed={embed} attributes={undefined} medias={medias} />)
  const shown = [...html.matchAll(/data-border="(\w+)".*?(\w+)\.pdf/g)].map(([, border, name]) => ({
    name,
    border,
  }))
  expect(shown).toEqual([
    { name: 'plain', border: 'false' },
    { name: 'framed', border: 'true' },
  ])
})
