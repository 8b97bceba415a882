import { CameraIcon } from '@phosphor-icons/react/Camera'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { diaryUserStateProvider } from '#app/state/account/diary_user_state.ts'
import { CalvorinView } from '#app/widgets/comma_shaped_app_logo/calvorin_view.tsx'
import { S } from '#common/texts/s.ts'
import styles from './app_user_avatar.module.css'
import { DiaryImage } from './diary_image.tsx'

interface Props {
  readonly size: number
  /** Called by a button with which the user chooses another profile picture. Without this function there is no button. */
  readonly onChange?: () => void
}

/** The user's profile picture, or the app's logo if there is none. */
export function AppUserAvatar({ size, onChange }: Props) {
  const avatar = useWatch(diaryUserStateProvider, (user) => user.avatar)
  return (
    <span className={styles.avatar} style={{ width: size, height: size }}>
      {avatar === '' ? (
        <span className={styles.picture}>
          <CalvorinView size={size * 0.6} color="var(--mark)" />
        </span>
      ) : (
        <DiaryImage path={avatar} radius={size / 2} />
      )}
      {onChange && (
        <button
          type="button"
          className={styles.changeButton}
          aria-label={S.pickFromAlbum}
          onClick={() => onChange()}
        >
          <CameraIcon size={18} weight="fill" />
        </button>
      )}
    </span>
  )
}
