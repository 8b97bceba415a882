import { expect, test } from 'vitest'
import { parseAllowedLink } from './external_link.ts'

test.each([
  ['https://example.com/a?b=c#d', 'https://example.com/a?b=c#d'],
  ['  HTTP://EXAMPLE.com', 'http://example.com/'],
  ['mailto:anna@example.com?subject=Calvorin', 'mailto:anna@example.com?subject=Calvorin'],
  ['geo:30.25,120.16', 'geo:30.25,120.16'],
])('%s is opened', (link, opened) => {
  expect(parseAllowedLink(link)).toBe(opened)
})

test.each([
  'javascript:alert(1)',
  ' JaVaScRiPt:alert(1)',
  'java\nscript:alert(1)',
  'data:text/html,<script>alert(1)</script>',
  'file:///etc/passwd',
  'blob:http://127.0.0.1/1',
  'example.com',
])('%s is refused', (link) => {
  expect(() => parseAllowedLink(link)).toThrow('Could not launch')
})

test('the error does not contain a private link', () => {
  expect(() => parseAllowedLink('ftp://anna:secret@example.com')).toThrow(/^Could not launch ftp:$/)
})
