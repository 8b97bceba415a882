import { expect, test } from 'vitest'
import { isSavedByApp } from './app_picture_names.ts'

test.each([
  ['a merged live photo', 'livephoto_1798859814019.jpeg', true],
  ['a web picture', '4b62bdafc4ec1384f19aa30bbeb545a1.jpg', true],
  ['a photo of another camera', 'IMG_20270102_111213.jpg', false],
])('knows whether the app itself has saved %s to the album', (_, name, isOwn) => {
  expect(isSavedByApp(`/home/me/Pictures/CalvorinDiary/${name}`)).toBe(isOwn)
})
