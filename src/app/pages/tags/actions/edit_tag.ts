/*
 * Opens the edit page for the tag; the action itself changes nothing in the tag list.
 */
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { S } from '#common/texts/s.ts'
import type { TagAction } from './tag_action.ts'

export const editTag: TagAction = {
  title: () => S.edit,
  hasNextStep: true,
  run: ({ tag }) => NavigationHelper.goEditOrCreateTagPage(tag),
}
