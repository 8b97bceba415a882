/*
 * Checks how WebLinkHelper finds a link in shared text, validates a link that was typed in, and
 * derives the addresses of pictures and icons.
 */
import { expect, test } from 'vitest'
import { WebLinkHelper } from './web_link_helper.ts'

// A text that is a link as a whole is only trimmed and keeps its capitals. Within a sentence the
// link ends at a blank, a Chinese character or sign, or an @, but an @ right after a slash belongs
// to it.
test.each([
  ['https://a.test/@user/post', 'https://a.test/@user/post'],
  [' HTTPS://A.test/x ', 'HTTPS://A.test/x'],
  ['看看https://a.test/x，很好', 'https://a.test/x'],
  ['分享 http://a.test/x@小红书', 'http://a.test/x'],
  ['读了 https://a.test/@user/post 这篇', 'https://a.test/@user/post'],
  ['look at https://a.test/x now', 'https://a.test/x'],
  ['nothing', undefined],
])('finds the link in "%s"', (text, link) => {
  expect(WebLinkHelper.findLink(text)).toBe(link)
})

test.each([
  ['https://a.test', true],
  ['https://a.test:8080/x?y=1', true],
  ['a.test', false],
  ['https://127.0.0.1/x', false],
  ['https://nodots/x', false],
  ['javascript:alert(1)', false],
  ['see https://a.test', false],
])('accepts %s as the link of a card: %s', (link, isGood) => {
  // Only undefined means that the link is accepted; the wording of the error isn't checked here.
  expect(WebLinkHelper.validationError(link) === undefined).toBe(isGood)
})

// The second address must keep ":80", which writing it back through URL would drop. It also stays
// http, unlike the kugou.com one.
test.each([
  ['http://singerimg.kugou.com/{size}/a.jpg', 'https://singerimg.kugou.com/400/a.jpg'],
  ['http://a.test:80/%7B{size}', 'http://a.test:80/%7B400'],
  ['  ', null],
])('normalizes the picture address %s', (address, shown) => {
  expect(WebLinkHelper.normalizeRemoteAssetUrl(address)).toBe(shown)
})

test('returns the icon of a known site for its subdomains, but not for similar domains', () => {
  expect(WebLinkHelper.getBrandFaviconUrl('https://m.dianping.com/1')).toBe(
    'https://www.dianping.com/favicon.ico',
  )
  // This host ends with "dianping.com" too, but without a dot before it, so comparing bare endings
  // would wrongly match.
  expect(WebLinkHelper.getBrandFaviconUrl('https://notdianping.com/1')).toBeNull()
  expect(WebLinkHelper.getFaviconUrl('https://a.test:8080/b')).toBe('https://a.test/favicon.ico')
})
