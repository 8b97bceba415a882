/*
 * Lets the user pick photos from the device's album. The photos are grouped by day for a virtual
 * list, while the selection is kept apart from them as a list of paths. The page changes no entry:
 * it closes with a result, which is either the chosen paths or a word that asks for the camera or
 * the system's picker. The caller has to handle all three.
 */
import { CameraIcon } from '@phosphor-icons/react/Camera'
import { FolderOpenIcon } from '@phosphor-icons/react/FolderOpen'
import { useMemo, useState } from 'react'
import { mediaUrls } from '#app/bridge/media_urls.ts'
import { haptics } from '#app/layers/haptics.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import type { AlbumChoice } from '#app/navigation/pages.ts'
import { AppButton } from '#app/widgets/buttons/app_button.tsx'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { SelectionMark } from '#app/widgets/icons/selection_mark.tsx'
import { VirtualList } from '#app/widgets/lists/virtual_list.tsx'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { PageScaffold } from '#app/widgets/page/page_scaffold.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import { fileNameOf } from '#common/files/file_name_of.ts'
import type { DeviceAlbumPhoto } from '#common/records/media/latest_photo_info.ts'
import { S } from '#common/texts/s.ts'
import { CalendarDay } from '#common/time/calendar_day.ts'
import { formatTodayYesterdayOrDate } from '#common/time/format_today_yesterday_or_date.ts'
import styles from './album_picker_page.module.css'

interface Props {
  /** Photos of the device, sorted by time, newest first. */
  readonly photos: readonly DeviceAlbumPhoto[]
  /**
   * With 1, a tap on a photo closes the page at once. With more, taps select photos until this
   * number is reached.
   */
  readonly maxCount: number
}

/**
 * One section of the list. The id is the date as text and is unique, because a date has just one
 * group.
 */
interface Day {
  readonly id: string
  readonly date: CalendarDay
  readonly photos: readonly DeviceAlbumPhoto[]
}

/** Size of a thumbnail in pixels, enough for the sharpest screens. */
const thumbnailSize = 320
const rowHeight = 100
/**
 * Used for the height estimate alone, like rowHeight. Changing it doesn't change the layout, so it
 * has to match the columns that are really shown.
 */
const photosPerRow = 4

/**
 * Page to select photos of the device, grouped by day. Each selected photo shows its number, because the photos are added in
 * this order.
 */
export function AlbumPickerPage({ photos, maxCount }: Props) {
  // Paths in the order of the taps. The position in this array plus 1 is the number shown on the
  // photo, so the array must not be sorted.
  const [chosen, choose] = useState<readonly string[]>([])
  // Grouping runs again when the photos change, not after each tap on one of them.
  const days = useMemo(() => byDays(photos), [photos])
  const closeWith = (choice: AlbumChoice) => NavigationHelper.pop(choice)
  const toggle = (path: string) => {
    // Nothing is put into `chosen` in this case, so the confirm button doesn't appear either.
    if (maxCount === 1) return closeWith([path])
    haptics.selectionClick()
    // Checked before the limit, so a photo can still be deselected when the maximum is reached.
    // The later photos move up: if the second of three is removed, the third gets number 2. Beyond
    // the maximum, a tap shows a message and leaves the selection as it is.
    if (chosen.includes(path)) choose(chosen.filter((other) => other !== path))
    else if (chosen.length < maxCount) choose([...chosen, path])
    else ToastHelper.showToast(S.mediaGroupMaxCount)
  }
  return (
    <PageScaffold
      appBar={
        <VomoAppBar
          title={S.album}
          actions={
            <>
              <IconButton label={S.takePhoto} onTap={() => closeWith('camera')}>
                <CameraIcon size={22} />
              </IconButton>
              <IconButton label={S.systemDefault} onTap={() => closeWith('system')}>
                <FolderOpenIcon size={22} />
              </IconButton>
            </>
          }
        />
      }
      scrollsItself
      isPaper
    >
      <VirtualList items={days} estimate={heightOf} footer={<AppSafeBottomSpace height={80} />}>
        {({ date, photos }) => (
          <section>
            <h2 className={styles.date}>{formatTodayYesterdayOrDate(date)}</h2>
            <div className={styles.photos}>
              {photos.map(({ path }) => (
                <button
                  key={path}
                  type="button"
                  className={styles.photo}
                  aria-label={fileNameOf(path)}
                  aria-pressed={chosen.includes(path)}
                  onClick={() => toggle(path)}
                >
                  <img
                    src={mediaUrls.albumUrl(path, thumbnailSize)}
                    alt=""
                    loading="lazy"
                    // Hides the image element if the file is no picture. Otherwise the browser would show its icon for a broken
                    // image.
                    onError={({ currentTarget }) => {
                      // Hidden visibility keeps the element's space, so the grid doesn't shift and
                      // the button around it can still be tapped.
                      currentTarget.style.visibility = 'hidden'
                    }}
                  />
                  {maxCount > 1 && (
                    <SelectionMark isChosen={chosen.includes(path)} place={chosen.indexOf(path) + 1} />
                  )}
                </button>
              ))}
            </div>
          </section>
        )}
      </VirtualList>
      {chosen.length > 0 && (
        <div className={styles.confirm}>
          <AppButton text={`${S.confirm}(${chosen.length})`} size="large" onTap={() => closeWith(chosen)} />
          <AppSafeBottomSpace height={8} />
        </div>
      )}
    </PageScaffold>
  )
}

/**
 * Collects the photos of each day in one pass. A Map keeps the order in which its keys were added,
 * so photos sorted newest first give days sorted newest first, with the order inside a day kept
 * too. No photos give no days.
 */
function byDays(photos: readonly DeviceAlbumPhoto[]): readonly Day[] {
  const days = new Map<CalendarDay, DeviceAlbumPhoto[]>()
  for (const photo of photos) {
    const date = CalendarDay.ofInstant(photo.time)
    // Finds the group only if equal days are equal as Map keys, so CalendarDay must stay a plain
    // value and not become an object.
    const day = days.get(date)
    if (day) day.push(photo)
    else days.set(date, [photo])
  }
  return Array.from(days, ([date, photos]) => ({ id: String(date), date, photos }))
}

/**
 * Estimates a day's height before it is drawn. A row that is not full counts as a whole one: 9
 * photos need 3 rows, which gives 40 + 3 * 100 = 340.
 */
const heightOf = ({ photos }: Day) => 40 + Math.ceil(photos.length / photosPerRow) * rowHeight
