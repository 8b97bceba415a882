import { FileTextIcon } from '@phosphor-icons/react/FileText'
import { ClipboardHelper } from '#app/device/clipboard_helper.ts'
import { SchemaHelper } from '#common/share_links/theme_and_template_links.ts'
import { S } from '#common/texts/s.ts'
import type { CardAction } from './card_action.ts'

/** Copies a link that contains the entry's text. Another user can open it to add the text as a template. */
export const copyEntryAsTemplateLink: CardAction = {
  icon: FileTextIcon,
  title: () => S.copyAsTemplate,
  run: ({ diary }) => ClipboardHelper.copy(SchemaHelper.toTemplateSchema({ name: '', content: diary.event })),
}
