import { expect, test } from 'vitest'
import { IdHelper } from './id_helper.ts'

test('creates an id as the MD5 hash of device, version, prefix and number', () => {
  const device = { deviceModel: 'Pixel 7', versionName: '1.0.0', verCode: 42 }
  // The first id is the output of: printf 'Pixel 71.0.042tag_旅行1714000000000' | md5sum
  expect(IdHelper.uniqueId(device, 1_714_000_000_000, 'tag_旅行')).toBe('12998de361871d1ea9d9b5c4ac189641')
  expect(IdHelper.uniqueId(device, 1_714_000_000_000)).toBe('f79e6c73e89e8f6305ba14b83a268e26')
})
