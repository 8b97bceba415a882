import { QuestionIcon } from '@phosphor-icons/react/Question'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { S } from '#common/texts/s.ts'
import { type DocumentName, openDocument } from './open_document.ts'

interface Props {
  readonly name: DocumentName
  readonly label?: string
}

/** Opens what a page's own words send people to, so that it is there in every build. */
export function DocumentButton({ name, label = S.help }: Props) {
  return (
    <IconButton label={label} onTap={() => openDocument(name)}>
      <QuestionIcon size={22} />
    </IconButton>
  )
}
