/*
 * Feeds linkCardFromMetadata the JSON that a linked page might give about itself and compares the
 * resulting card, or undefined where no card can be made.
 */
import { expect, test } from 'vitest'
import { linkCardFromMetadata } from './link_card_from_metadata.ts'

const page = 'https://a.test:8080/b/c'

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
  ['a page without a picture', { title: 'T' }, { coverUrl: 'https://a.test/favicon.ico' }],
  ['a song', { title: 'T', artist: 'Ada', isMusic: false }, { type: 'music', description: 'Ada' }],
  [
    'a page with a script as its icon',
    { favicon: 'javascript:alert(1)' },
    { faviconUrl: 'https://a.test/favicon.ico' },
  ],
  ['a page with a very long title', { title: 'T'.repeat(9999) }, { title: 'T'.repeat(2000) }],
  ['a page with an invalid response', [], undefined],
])('parses the preview of %s', (_, response, card) => {
  const found = linkCardFromMetadata(page, JSON.stringify(response))
  // toMatchObject checks just the members that a case lists, so each case names only what it is
  // about. The song case shows that a non-empty artist is enough for type "music", even with
  // isMusic false.
  if (card) expect(found).toMatchObject({ url: page, ...card })
  else expect(found).toBeUndefined()
})
