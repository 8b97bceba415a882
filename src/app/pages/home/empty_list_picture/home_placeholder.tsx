import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { diaryUserStateProvider } from '#app/state/account/diary_user_state.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import {
  PlaceholderPicture,
  placeholderPictures,
} from '#app/widgets/empty_page_drawings/placeholder_pictures.tsx'
import { CommonPlaceholder } from '#app/widgets/empty_page_drawings/svg_frame.tsx'
import { S } from '#common/texts/s.ts'
import styles from './home_placeholder.module.css'

/** Shown on the home page instead of an empty list: a picture that the user can change, and the user's motto. */
export function HomePlaceholder() {
  const sign = useWatch(diaryUserStateProvider, (user) => user.sign)
  return (
    <div className={styles.room}>
      <div className={styles.content}>
        <button
          type="button"
          className={styles.picture}
          aria-label={S.changePicture}
          onClick={() =>
            void NavigationHelper.showBottomDialog(<PlaceholderSelector />, { surfaceColor: true })
          }
        >
          <PlaceholderPicture />
        </button>
        <p className={styles.sign}>{sign}</p>
      </div>
    </div>
  )
}

function PlaceholderSelector() {
  const config = useNotifier(diaryConfigStateProvider)
  const choose = (picture: string) => {
    if (config.setDiaryPlaceholder(picture)) NavigationHelper.pop()
  }
  return (
    <div className={styles.pictures}>
      {Object.entries(placeholderPictures).map(([name, picture], index) => (
        <button
          key={name}
          type="button"
          aria-label={`${S.changePicture} ${index + 1}`}
          onClick={() => choose(name)}
        >
          <CommonPlaceholder>{picture}</CommonPlaceholder>
        </button>
      ))}
    </div>
  )
}
