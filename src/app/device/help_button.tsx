import { QuestionIcon } from '@phosphor-icons/react/Question'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { buildSettings } from '#common/texts/build_settings.ts'
import { S } from '#common/texts/s.ts'
import { openInBrowser } from './external_link.ts'
import { isDocument, openDocument } from './open_document.ts'

interface Props {
  readonly name: Extract<keyof typeof buildSettings, `${string}Help`>
  readonly label?: string
}

/** Opens what there is to read about a page, and isn't there while that is nothing. */
export function HelpButton({ name, label = S.qA }: Props) {
  const address = buildSettings[name]
  if (!isDocument(name) && address === '') return null
  return (
    <IconButton label={label} onTap={() => (isDocument(name) ? openDocument(name) : openInBrowser(address))}>
      <QuestionIcon size={22} />
    </IconButton>
  )
}
