/*
 * Renders a question mark button that opens the help document named by `of`, which is the general
 * sync help unless a page asks for the one on local backups.
 */
import { QuestionIcon } from '@phosphor-icons/react/Question'
import { openDocument } from '#app/device/open_document.ts'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { S } from '#common/texts/s.ts'

/** The notes on these pages send people to it. */
export function SyncHelpButton({ of = 'syncHelp' }: { readonly of?: 'syncHelp' | 'localBackupHelp' }) {
  return (
    <IconButton label={S.help} onTap={() => openDocument(of)}>
      <QuestionIcon size={22} />
    </IconButton>
  )
}
