/*
 * Counts how often the core is asked to repair, to show when the stored mark stops a repair and
 * when it lets one run.
 */
import { expect, test } from 'vitest'
import { setCallTransport } from '#app/bridge/core.ts'
import { repairVideoThumbnails } from './repair_video_thumbnails.ts'

test('repairs video thumbnails once, and again after a restored snapshot until that succeeds', async () => {
  let repairs = 0
  let isDiskFull = false
  setCallTransport(async (name, args) => {
    if (name === 'settings.put') return args[1]
    if (name !== 'media.repairThumbnails') return null
    repairs++
    if (isDiskFull) throw new Error('ENOSPC')
    return { found: 0, withoutThumbnail: [] }
  })
  const countRepairs = async (options?: { readonly again: boolean }) => {
    await repairVideoThumbnails(options)
    return repairs
  }
  expect(await countRepairs()).toBe(1)
  expect(await countRepairs()).toBe(1)

  isDiskFull = true
  expect(await countRepairs({ again: true })).toBe(2)
  isDiskFull = false
  // The failed repair left the mark at false, so even a call without `again` repairs, raising the
  // count from 2 to 3.
  expect(await countRepairs()).toBe(3)
  expect(await countRepairs()).toBe(3)
})
