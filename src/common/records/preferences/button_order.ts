import { boolean, oneOf } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'

export const editFunctionButtons = [
  'fontStyle',
  'tag',
  'image',
  'video',
  'audio',
  'file',
  'record',
  'weather',
  'mood',
  'location',
  'star',
  'livePhoto',
] as const

export type EditFunctionButton = (typeof editFunctionButtons)[number]

/** A button of the editor's toolbar, at its place in a list. */
export const ButtonOrder = record('ButtonOrder', {
  type: oneOf(editFunctionButtons),
  visible: boolean().default(true),
})

export type ButtonOrder = ReturnType<typeof ButtonOrder.of>
