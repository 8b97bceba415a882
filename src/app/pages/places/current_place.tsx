/*
 * Shows a row for the device's place, starting with the cached location if there is one. Without a
 * place, tapping the row starts locating. With one, tapping the row passes the place to
 * `onChoose`, and a separate button locates again. Both forms share `locate` and its busy state.
 */
import { ArrowsClockwiseIcon } from '@phosphor-icons/react/ArrowsClockwise'
import { CrosshairIcon } from '@phosphor-icons/react/Crosshair'
import { TextAlignLeftIcon } from '@phosphor-icons/react/TextAlignLeft'
import { useState } from 'react'
import { LocationService } from '#app/device/location_service.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import type { ChosenPlace } from '#app/navigation/pages.ts'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { displayName } from '#common/places/address.ts'
import { S } from '#common/texts/s.ts'
import styles from './current_place.module.css'
import { PlaceRow } from './place_row.tsx'

/** Shows the device's last known place, with a button to find the current place. */
export function CurrentPlace({ onChoose }: { readonly onChoose: (place: ChosenPlace) => void }) {
  // The function itself is passed, so React calls it only for the first render.
  const [place, setPlace] = useState(LocationService.getLastCachedLocation)
  const [isLocating, setLocating] = useState(false)
  const [isDetailed, setDetailed] = useState(false)
  const locate = async () => {
    // The row and the refresh button stay tappable during a search, so further taps are ignored
    // here.
    if (isLocating) return
    setLocating(true)
    try {
      await LocationService.showUpgradeHintIfNeeded()
      const found = await LocationService.getCurrentLocation()
      // If nothing is found, the previous place stays and a toast tells the user.
      if (found) setPlace(found)
      else ToastHelper.showToast(S.locationFetchFailed)
    } finally {
      // Runs after an exception too. Otherwise the check at the top would block each later
      // attempt.
      setLocating(false)
    }
  }
  const refreshIcon = (
    <span className={styles.spinning} data-busy={isLocating}>
      <ArrowsClockwiseIcon size={20} />
    </span>
  )
  if (!place) {
    return (
      <PlaceRow
        icon={CrosshairIcon}
        title={isLocating ? S.locationLocating : S.locationGetCurrent}
        actions={isLocating && refreshIcon}
        onTap={() => void locate()}
      />
    )
  }
  // Computed on each render, so switching between the short and the detailed address needs no new
  // search. The text on display is also the one that is chosen, and an empty one can't be chosen.
  const text = displayName(place.name, isDetailed, place)
  return (
    <PlaceRow
      isKnown
      title={S.locationCurrent}
      subtitle={text}
      onTap={() => text !== '' && onChoose({ text, extra: place })}
      actions={
        <>
          <IconButton
            label={isDetailed ? S.locationShowSimpleAddress : S.locationShowDetailedAddress}
            onTap={() => setDetailed(!isDetailed)}
          >
            <TextAlignLeftIcon size={20} />
          </IconButton>
          <IconButton label={S.locationRefresh} onTap={() => void locate()}>
            {refreshIcon}
          </IconButton>
        </>
      }
    />
  )
}
