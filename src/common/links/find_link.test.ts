import { expect, test } from 'vitest'
import { findLink, linkValidationError } from './find_link.ts'

test.each([
  ['https://a.test/@user/post', 'https://a.test/@user/post'],
  [' HTTPS://A.test/x ', 'HTTPS://A.test/x'],
  ['看看https://a.test/x，很好', 'https://a.test/x'],
  ['分享 http://a.test/x@小红书', 'http://a.test/x'],
  ['读了 https://a.test/@user/post 这篇', 'https://a.test/@user/post'],
  ['look at https://a.test/x now', 'https://a.test/x'],
  ['nothing', undefined],
])('finds the link in "%s"', (text, link) => {
  expect(findLink(text)).toBe(link)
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
  expect(linkValidationError(link) === undefined).toBe(isGood)
})
