import { ChartBarIcon } from '@phosphor-icons/react/ChartBar'
import { HashIcon } from '@phosphor-icons/react/Hash'
import { ImagesIcon } from '@phosphor-icons/react/Images'
import { PillIcon } from '@phosphor-icons/react/Pill'
import { PlusIcon } from '@phosphor-icons/react/Plus'
import { ShuffleIcon } from '@phosphor-icons/react/Shuffle'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useContainer, useWatch } from '#app/providers/provider_scope.tsx'
import { homePageStateProvider } from '#app/state/home/chosen_home_list.ts'
import { newDiaryDateAndTag } from '#app/state/home/new_diary_date_and_tag.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { S } from '#common/texts/s.ts'
import styles from './home_floating.module.css'

/** The bar with buttons that floats over the list on the home page. Its last button creates an entry. */
export function HomeCommonFloating() {
  const container = useContainer()
  const hasAlbum = useWatch(diaryConfigStateProvider, (config) => config.addAlbumToHome)
  const hasReview = useWatch(diaryConfigStateProvider, (config) => config.addRandomReviewToHome)
  const hasStatistics = useWatch(diaryConfigStateProvider, (config) => config.addStatisticsToHome)
  const hasCapsule = useWatch(diaryConfigStateProvider, (config) => config.addTimeCapsuleToHome)

  const createEntry = () => void NavigationHelper.openEditor(newDiaryDateAndTag(container))
  const createCapsule = () => {
    const { id: tagId } = container.read(homePageStateProvider).homeDiaryType
    void NavigationHelper.openEditor({ isCapsule: true, tagId })
  }
  return (
    <div className={styles.bar}>
      {hasReview && (
        <IconButton label={S.randomMemory} onTap={NavigationHelper.goReviewRandomPage}>
          <ShuffleIcon size={24} weight="bold" />
        </IconButton>
      )}
      {hasStatistics && (
        <IconButton label={S.statistical} onTap={NavigationHelper.goStatistical}>
          <ChartBarIcon size={24} weight="bold" />
        </IconButton>
      )}
      {hasAlbum && (
        <IconButton label={S.photoAlbum} onTap={NavigationHelper.goAlbumPage}>
          <ImagesIcon size={24} weight="bold" />
        </IconButton>
      )}
      <IconButton label={S.allTags} onTap={NavigationHelper.goTagsDrawer}>
        <HashIcon size={24} weight="bold" />
      </IconButton>
      {hasCapsule && (
        <IconButton label={S.timeCapsuleTitle} onTap={createCapsule}>
          <PillIcon size={24} weight="bold" />
        </IconButton>
      )}
      <IconButton label={S.addDiaryQuickAction} onTap={createEntry} onLongPress={createCapsule}>
        <span className={styles.addButton}>
          <PlusIcon size={22} weight="bold" />
        </span>
      </IconButton>
    </div>
  )
}
