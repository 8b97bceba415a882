/*
 * Renders a dialog for picking a place and for adding new ones to the saved list. The text field
 * has two uses: its text is the search query for `SavedPlaces`, and Enter adds it as a new place.
 * A tapped row hands its place to `choose`, which closes the dialog with that place, while the
 * close button closes it without one. The saved list is watched here, and changes to it go through
 * the notifier of `proConfigStateProvider`.
 */
import { useState } from 'react'
import { ScreenReaderTitle } from '#app/layers/screen_reader_title.tsx'
import { scrollableByKeys } from '#app/layers/use_layer_focus.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import type { ChosenPlace } from '#app/navigation/pages.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { editPhotoMetadataProvider, placesOfPhotos } from '#app/state/editing/photo_metadata.ts'
import {
  locationsProvider,
  proConfigStateProvider,
} from '#app/state/preferences/lock_settings_moods_and_places.ts'
import { AppClearView } from '#app/widgets/buttons/app_circle_button.tsx'
import { onEnter } from '#app/widgets/fields/on_enter.ts'
import { PillTextField } from '#app/widgets/fields/pill_text_field.tsx'
import { shortPlaceName } from '#common/places/address.ts'
import type { DiaryLocationExtra } from '#common/records/places/diary_location_extra.ts'
import { S } from '#common/texts/s.ts'
import { CurrentPlace } from './current_place.tsx'
import styles from './location_selector.module.css'
import { PlaceRow } from './place_row.tsx'
import { SavedPlaces } from './saved_places.tsx'

export const locationSelectorPageName = '/locationSelector'

/**
 * Closes the dialog by its page name, so the name here has to be the one under which the dialog
 * was opened. The place travels along as the dialog's result.
 */
const choose = (place: ChosenPlace) => NavigationHelper.dismissTopDialog(locationSelectorPageName, place)

/** Lets the user choose the place of an entry: the current place, a place where its photos were taken, or a saved place. */
export function LocationSelector() {
  const preferences = useNotifier(proConfigStateProvider)
  const saved = useWatch(locationsProvider)
  // A photo's place is left out if its name is already saved, so that it isn't listed in two
  // sections. The names must match exactly: with "Park" saved, "park" is still suggested.
  const suggested = placesOfPhotos(useWatch(editPhotoMetadataProvider)).filter(
    ({ name }) => !saved.includes(name),
  )
  const [typed, setTyped] = useState('')
  const [isEditing, setEditing] = useState(false)
  const add = () => {
    // Text of only spaces adds nothing and stays in the field.
    if (typed.trim() === '') return
    preferences.addLocation(typed.trim())
    // Clearing the field also clears the query, so all saved places are listed again. The dialog
    // stays open after adding.
    setTyped('')
  }
  return (
    <div className={styles.panel}>
      <ScreenReaderTitle text={S.location} />
      <div className={styles.bar}>
        <AppClearView onTap={() => NavigationHelper.dismissTopDialog(locationSelectorPageName)} />
        <PillTextField
          hasGlass
          className={styles.field}
          value={typed}
          hint={S.locationSearchOrAddHint}
          enterKeyHint="send"
          autoFocus
          onChange={({ currentTarget }) => setTyped(currentTarget.value)}
          onKeyDown={onEnter(add)}
        />
        <button type="button" className={styles.manage} onClick={() => setEditing(!isEditing)}>
          {isEditing ? S.complete : S.manage}
        </button>
      </div>
      <div className={styles.places} {...scrollableByKeys}>
        <CurrentPlace onChoose={choose} />
        {suggested.length > 0 && <h2 className={styles.header}>{S.locationRecommended}</h2>}
        {suggested.map((place) => (
          <PlaceRow
            key={place.name}
            title={place.name}
            subtitle={addressUnlessInName(place)}
            onTap={() => choose({ text: place.name, extra: place })}
          />
        ))}
        <SavedPlaces places={saved} query={typed} isEditing={isEditing} onChoose={choose} />
      </div>
    </div>
  )
}

/** Returns a place's address, or undefined if the place's name already ends with it. */
function addressUnlessInName({ name, formattedAddress }: DiaryLocationExtra): string | undefined {
  // For example, the name "Cafe Main Street" and the short address "MainStreet" compare as
  // "CafeMainStreet" and "MainStreet", so no address is shown. An empty address gives undefined
  // too, because every string ends with the empty string.
  const address = shortPlaceName(formattedAddress)
  // `shortPlaceName` can remove the spaces and the beginning of an address. So spaces are ignored here, and only the end of the
  // name is compared.
  return name.replaceAll(' ', '').endsWith(address.replaceAll(' ', '')) ? undefined : address
}
