import { boolean, oneOf } from '#common/records/field.ts'
import { functionButtonIds } from '#common/records/preferences/edit_button_config.ts'
import { record } from '#common/records/record.ts'

/** A button of the editor's toolbar, in the form in which older app versions stored it. `EditButtonConfig` has replaced it. */
export const ButtonOrder = record('ButtonOrder', {
  type: oneOf(functionButtonIds),
  visible: boolean().default(true),
})
