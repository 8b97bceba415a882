import { useState } from 'react'
import { changeAvatar } from '#app/device/change_avatar.ts'
import { DeleteChip } from '#app/widgets/chips/delete_chip.tsx'
import { CalvorinView } from '#app/widgets/comma_shaped_app_logo/calvorin_view.tsx'
import { AppTriangleView } from '#app/widgets/dialogs/popover_tip.tsx'
import { InputView } from '#app/widgets/fields/bottom_input_bar/input_view.tsx'
import { EditReadRating } from '#app/widgets/fields/star_rating/rating_of_edited_entry.tsx'
import { AppReadRating } from '#app/widgets/fields/star_rating/read_only/app_read_rating.tsx'
import { AppUserAvatar } from '#app/widgets/pictures/app_user_avatar.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { AppInfo } from '#app/widgets/shared_picture/app_name_line.tsx'
import { S } from '#common/texts/s.ts'
import styles from './component_gallery_page.module.css'

export function SmallViewsTab() {
  const [words, setWords] = useState<readonly string[]>(['🌿', S.exportResult, S.exportPdfHtmlGuide])
  const add = (word: string) => {
    if (word === '' || words.includes(word)) return false
    setWords([...words, word])
    return true
  }
  return (
    <>
      <AppSection header="DeleteChip · InputView">
        <div className={styles.group}>
          {words.map((word) => (
            <DeleteChip
              key={word}
              text={word}
              onDelete={() => setWords(words.filter((other) => other !== word))}
            />
          ))}
        </div>
        <InputView hint={S.inputEmoji} maxLength={1} onSubmit={add} />
      </AppSection>
      <AppSection header="AppReadRating">
        <div className={styles.group}>
          <AppReadRating rating={3.5} size={22} />
          <AppReadRating rating={0} size={20} />
          <EditReadRating rating={5} />
          <EditReadRating rating={0} />
        </div>
      </AppSection>
      <AppSection header="AppUserAvatar · CalvorinView">
        <div className={styles.group}>
          <AppUserAvatar size={96} onChange={changeAvatar} />
          <AppUserAvatar size={60} />
          <AppUserAvatar size={32} />
          <CalvorinView size={48} />
        </div>
      </AppSection>
      <AppSection header="AppInfo">
        <AppInfo />
      </AppSection>
      <div className={styles.bubble}>
        <AppReadRating rating={4} size={32} />
        <AppTriangleView />
      </div>
    </>
  )
}
