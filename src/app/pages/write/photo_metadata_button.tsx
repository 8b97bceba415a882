/*
 * Watches the time and place found in the entry's photos and lets the user take one of them over
 * for the entry. The button opens a list attached to itself, and the list can also open on its own
 * when a photo with an unknown key appears. A tapped row closes the list with a Choice, which the
 * open callback then writes to the entry. Without any photo facts nothing is shown.
 */
import { CaretRightIcon } from '@phosphor-icons/react/CaretRight'
import { ClockIcon } from '@phosphor-icons/react/Clock'
import { MapPinIcon } from '@phosphor-icons/react/MapPin'
import { type ReactNode, useCallback, useEffect, useRef } from 'react'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { diaryEditInfoProvider } from '#app/state/editing/diary_edit_info.ts'
import { editPhotoMetadataProvider, type PhotoMetadata } from '#app/state/editing/photo_metadata.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { DiaryLocationExtra } from '#common/records/places/diary_location_extra.ts'
import { S } from '#common/texts/s.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import styles from './photo_metadata_button.module.css'

/**
 * Used both to open the list and to dismiss it, so the two calls must keep sharing it.
 */
const tag = '/imageExtraInfo'

/**
 * Each row fills in just one of the two fields.
 */
type Choice = Partial<Pick<PhotoMetadata, 'time' | 'place'>>

/** Button that offers to use the time or place of newly added photos for the entry. */
export function PhotoMetadataButton() {
  const facts = useWatch(editPhotoMetadataProvider)
  const info = useNotifier(diaryEditInfoProvider)
  const opensAutomatically = useWatch(diaryConfigStateProvider, (config) => config.autoAlertImageTimes)
  const button = useRef<HTMLSpanElement>(null)
  // Memoized because the effect below depends on it: a new function on each render would run that
  // effect each time.
  const open = useCallback(
    async (facts: readonly PhotoMetadata[]) => {
      // The list needs an element to attach to, and there is none while the button isn't rendered.
      if (!button.current) return
      const chosen = await NavigationHelper.showAttached<Choice>(
        button.current,
        <PhotoList facts={facts} />,
        {
          tag,
        },
      )
      // A list closed without a choice matches neither branch and leaves the entry as it is. Time
      // would win if both were set.
      if (chosen?.time) info.changeDateTime(chosen.time)
      else if (chosen?.place) info.changeLocation(chosen.place.name.trim(), chosen.place)
    },
    [info],
  )
  // A photo that an undo or a paste brings back doesn't open the list again.
  const knownKeys = useRef<ReadonlySet<string>>(new Set())
  // With a known and facts for a and b, b is new, so the list opens and both are known from then
  // on. Removing b and bringing it back opens nothing.
  useEffect(() => {
    const keys = facts.map(({ key }) => key)
    const hasNew = keys.some((key) => !knownKeys.current.has(key))
    // Must come after the check for new keys, or no key would ever look new. Keys are also stored
    // while automatic opening is off, so turning it on later doesn't open the list for old photos.
    knownKeys.current = new Set([...knownKeys.current, ...keys])
    if (hasNew && opensAutomatically) void open(facts)
  }, [facts, opensAutomatically, open])

  // Has to stay below the hooks, which React needs to run in the same order on each render. The
  // component stays mounted, so the known keys survive a time without photos.
  if (facts.length === 0) return null
  return (
    <span ref={button}>
      <IconButton label={S.chooseImageExtraInfo} onTap={() => void open(facts)}>
        <ClockIcon size={22} />
      </IconButton>
    </span>
  )
}

const choose = (choice: Choice) => NavigationHelper.dismissTopDialog(tag, choice)

/**
 * Gives each photo a group with up to two rows, one for each fact it has.
 */
function PhotoList({ facts }: { readonly facts: readonly PhotoMetadata[] }) {
  return (
    <div className={styles.facts}>
      <h2 className={styles.title}>{S.chooseImageExtraInfo}</h2>
      {facts.map(({ key, time, place }) => (
        <div key={key} className={styles.photo}>
          {time && (
            <Row
              icon={<ClockIcon size={20} />}
              label={S.imageExtraInfoTime}
              value={TimeHelper.formatFullTime(time)}
              onTap={() => choose({ time })}
            />
          )}
          {place && (
            <Row
              icon={<MapPinIcon size={20} />}
              label={S.imageExtraInfoLocation}
              value={place.name}
              subtitle={fullAddressUnlessName(place)}
              onTap={() => choose({ place })}
            />
          )}
        </div>
      ))}
    </div>
  )
}

/** Returns the full address of a place, or an empty string if the address says no more than the place's name. */
function fullAddressUnlessName({ name, formattedAddress }: DiaryLocationExtra): string {
  // Trimmed first, so that spaces around the address don't make it look different from the name.
  // An address that is just coordinates is dropped as well.
  const address = formattedAddress.trim()
  return address === name || DiaryLocationExtra.looksLikeCoordinateText(address) ? '' : address
}

interface RowProps {
  readonly icon: ReactNode
  readonly label: string
  readonly value: string
  readonly subtitle?: string
  readonly onTap: () => void
}

/**
 * An empty subtitle counts as absent, so a place whose address adds nothing gets no third line.
 */
function Row({ icon, label, value, subtitle, onTap }: RowProps) {
  return (
    <button type="button" className={styles.row} onClick={onTap}>
      {icon}
      <span className={styles.texts}>
        <span className={styles.quiet}>{label}</span>
        <span>{value}</span>
        {subtitle && <span className={styles.quiet}>{subtitle}</span>}
      </span>
      <CaretRightIcon size={18} />
    </button>
  )
}
