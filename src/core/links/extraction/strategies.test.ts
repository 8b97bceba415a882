/*
 * Checks that `strategyFor` goes by the host alone: subdomains and capitals match, but lookalike
 * hosts, a site name in the path and text that isn't a URL get the generic strategy.
 */
import { expect, test } from 'vitest'
import { strategyFor } from './strategies.ts'

test.each([
  ['https://weibo.com/1/a', 'weibo'],
  ['https://M.Weibo.cn/status/1', 'weibo'],
  ['https://www.iesdouyin.com/share/1', 'douyin'],
  ['https://weibo.com.evil.example/1/a', 'generic'],
  ['https://notweibo.com/1/a', 'generic'],
  ['https://evil.example/weibo.com', 'generic'],
  ['weibo.com', 'generic'],
])('reads a page by the strategy of its own host: %s', (link, id) => {
  expect(strategyFor(link).id).toBe(id)
})
