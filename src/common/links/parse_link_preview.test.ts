/*
 * Passes page metadata as JSON text to parseLinkPreview and checks the card's type, texts and
 * image addresses, including the fallbacks for images and the cut of long texts.
 */
import { expect, test } from 'vitest'
import { parseLinkPreview } from './parse_link_preview.ts'

const page = 'https://a.test:8080/b/c'

// Relative addresses are resolved against the page: "//p.test/c.png" takes over its https, and
// "/i.png" its host and port. A missing cover or a javascript: icon gives the site's favicon.ico,
// without the port.
test.each<[string, object, object | undefined]>([
  [
    'a page with a picture',
    { title: 'T', author: 'Ada', favicon: '/i.png', coverUrl: '//p.test/c.png' },
    {
      type: 'web',
      title: 'T',
      description: expect.stringContaining('Ada'),
      faviconUrl: 'https://a.test:8080/i.png',
      coverUrl: 'https://p.test/c.png',
    },
  ],
  ['a page without one', { title: 'T' }, { coverUrl: 'https://a.test/favicon.ico' }],
  ['a song', { title: 'T', artist: 'Ada', isMusic: false }, { type: 'music', description: 'Ada' }],
  [
    'a picture that is a program',
    { favicon: 'javascript:alert(1)' },
    { faviconUrl: 'https://a.test/favicon.ico' },
  ],
  ['a page that won’t stop', { title: 'T'.repeat(9999) }, { title: 'T'.repeat(2000) }],
  ['nonsense', [], undefined],
])('%s', (_, said, card) => {
  const found = parseLinkPreview(page, JSON.stringify(said))
  // Members that a case leaves out aren't compared. An array is valid JSON but holds no named
  // members, so the result must be undefined.
  if (card) expect(found).toMatchObject({ url: page, ...card })
  else expect(found).toBeUndefined()
})
