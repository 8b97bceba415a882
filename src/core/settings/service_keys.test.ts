/*
 * Checks that a variable replaces only its own key, and that an empty one keeps the default.
 */
import { expect, test } from 'vitest'
import { readServiceKeys } from './service_keys.ts'

test('replaces only the default key that a variable sets', () => {
  const standard = readServiceKeys({})
  expect(readServiceKeys({ DIARY_BAIDU_APP_KEY: 'own', DIARY_ALI_YUN_CLIENT_ID: '' })).toEqual({
    ...standard,
    baiduAppKey: 'own',
  })
})
