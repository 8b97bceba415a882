import { expect, test } from 'vitest'
import { getBrandFaviconUrl, getFaviconUrl, normalizeRemoteAssetUrl } from './favicon_and_image_urls.ts'

test.each([
  ['http://singerimg.kugou.com/{size}/a.jpg', 'https://singerimg.kugou.com/400/a.jpg'],
  ['http://a.test:80/%7B{size}', 'http://a.test:80/%7B400'],
  ['  ', null],
])('normalizes the picture address %s', (address, shown) => {
  expect(normalizeRemoteAssetUrl(address)).toBe(shown)
})

test('returns the icon of a known site for its subdomains, but not for similar domains', () => {
  expect(getBrandFaviconUrl('https://m.dianping.com/1')).toBe('https://www.dianping.com/favicon.ico')
  expect(getBrandFaviconUrl('https://notdianping.com/1')).toBeNull()
  expect(getFaviconUrl('https://a.test:8080/b')).toBe('https://a.test/favicon.ico')
})
