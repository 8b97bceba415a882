/*
 * Draws a question mark button that hands the address from its caller to the browser, with a text
 * label because the icon has none.
 */
import { QuestionIcon } from '@phosphor-icons/react/Question'
import { openInBrowser } from '#app/device/outside_link.ts'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { S } from '#common/texts/s.ts'

/** Opens what the makers have written about it. */
export function HelpButton({ address }: { readonly address: string }) {
  return (
    <IconButton label={S.help} onTap={() => openInBrowser(address)}>
      <QuestionIcon size={22} />
    </IconButton>
  )
}
