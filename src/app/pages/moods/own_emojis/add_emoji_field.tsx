/*
 * Text field for a single emoji. The parent holds the text, and Enter adds the emoji to the user's
 * own and empties the field.
 */
import styles from '#app/pages/moods/moods.module.css'
import { useNotifier } from '#app/providers/provider_scope.tsx'
import { proConfigStateProvider } from '#app/state/preferences/lock_settings_moods_and_places.ts'
import { enforceMaxLength } from '#app/widgets/fields/limit_text.ts'
import { onEnter } from '#app/widgets/fields/on_enter.ts'
import { S } from '#common/texts/s.ts'

interface Props {
  readonly text: string
  readonly onChanged: (text: string) => void
}

export function AddEmojiField({ text, onChanged }: Props) {
  const config = useNotifier(proConfigStateProvider)
  const add = () => {
    config.addEmoji(text.trim())
    onChanged('')
  }
  return (
    <input
      className={styles.field}
      value={text}
      placeholder={S.mood}
      aria-label={S.inputEmoji}
      enterKeyHint="send"
      onChange={(event) => {
        enforceMaxLength(event, 1)
        // Read from the input only after the limit has been enforced, so that the parent gets the
        // shortened text.
        onChanged(event.currentTarget.value)
      }}
      onKeyDown={onEnter(add)}
    />
  )
}
