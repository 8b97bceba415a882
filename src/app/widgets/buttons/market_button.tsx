import { StorefrontIcon } from '@phosphor-icons/react/Storefront'
import styles from './market_button.module.css'

interface Props {
  readonly text: string
  readonly onTap: () => void
}

/** The way to what others have made, above the list of one's own. */
export function MarketButton({ text, onTap }: Props) {
  return (
    <button type="button" className={styles.button} onClick={() => onTap()}>
      <StorefrontIcon size={22} />
      {text}
    </button>
  )
}
