import { StorefrontIcon } from '@phosphor-icons/react/Storefront'
import styles from './theme_or_template_market_button.module.css'

interface Props {
  readonly text: string
  readonly onTap: () => void
}

/**
 * Button that opens the market, where users share their themes or templates. It is shown above the list of the user's own ones.
 */
export function ThemeOrTemplateMarketButton({ text, onTap }: Props) {
  return (
    <button type="button" className={styles.button} onClick={() => onTap()}>
      <StorefrontIcon size={22} />
      {text}
    </button>
  )
}
