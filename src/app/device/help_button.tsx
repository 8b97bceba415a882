import { QuestionIcon } from '@phosphor-icons/react/Question'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { S } from '#common/texts/s.ts'
import { openInBrowser } from './outside_link.ts'

interface Props {
  /** The name of an address in `buildSettings`. */
  readonly address: string
  readonly label?: string
}

/** Opens what the makers have written about a page. */
export function HelpButton({ address, label = S.qA }: Props) {
  if (address === '') return null
  return (
    <IconButton label={label} onTap={() => openInBrowser(address)}>
      <QuestionIcon size={22} />
    </IconButton>
  )
}
