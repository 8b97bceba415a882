/*
 * Shows a question mark button that opens a help document if one exists under the given name, and
 * otherwise the web address stored for it.
 */
import { QuestionIcon } from '@phosphor-icons/react/Question'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { publisherDetails } from '#common/texts/publisher_details.ts'
import { S } from '#common/texts/s.ts'
import { openInBrowser } from './external_link.ts'
import { isHelpDocument, openHelpDocument } from './open_help_document.ts'

interface Props {
  readonly name: Extract<keyof typeof publisherDetails, `${string}Help`>
  readonly label?: string
}

/** Button that opens the help for a page. Renders nothing if the page has no help. */
export function PageHelpButton({ name, label = S.qA }: Props) {
  const address = publisherDetails[name]
  // An empty address hides the button only when there is no document either, because a document
  // needs no address.
  if (!isHelpDocument(name) && address === '') return null
  return (
    <IconButton
      label={label}
      onTap={() => (isHelpDocument(name) ? openHelpDocument(name) : openInBrowser(address))}
    >
      <QuestionIcon size={22} />
    </IconButton>
  )
}
