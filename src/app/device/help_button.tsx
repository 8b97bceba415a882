import { QuestionIcon } from '@phosphor-icons/react/Question'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { buildSettings } from '#common/texts/build_settings.ts'
import { S } from '#common/texts/s.ts'
import { openInBrowser } from './external_link.ts'
import { isAppDocument, openAppDocument } from './open_app_document.ts'

interface Props {
  readonly name: Extract<keyof typeof buildSettings, `${string}Help`>
  readonly label?: string
}

/** Opens the help for a page. Renders nothing if there is none. */
export function HelpButton({ name, label = S.qA }: Props) {
  const address = buildSettings[name]
  if (!isAppDocument(name) && address === '') return null
  return (
    <IconButton
      label={label}
      onTap={() => (isAppDocument(name) ? openAppDocument(name) : openInBrowser(address))}
    >
      <QuestionIcon size={22} />
    </IconButton>
  )
}
