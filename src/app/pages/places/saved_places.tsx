/*
 * Filters the saved places by the search text and draws them in one of three forms. Outside
 * editing they are plain rows to choose from. While editing, each row gets a delete button, and
 * the rows can be dragged only if no search narrows the list. Deleting and reordering go straight
 * to the preferences, and the new list comes back through `places`.
 */
import { DotsSixVerticalIcon } from '@phosphor-icons/react/DotsSixVertical'
import { TrashIcon } from '@phosphor-icons/react/Trash'
import type { ChosenPlace } from '#app/navigation/pages.ts'
import { useNotifier } from '#app/providers/provider_scope.tsx'
import { proConfigStateProvider } from '#app/state/preferences/lock_settings_moods_and_places.ts'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { dragHandle, ReorderableItem, ReorderableList } from '#app/widgets/lists/reorderable_list.tsx'
import { S } from '#common/texts/s.ts'
import styles from './location_selector.module.css'
import { PlaceRow } from './place_row.tsx'

interface Props {
  readonly places: readonly string[]
  /** Search text. Only saved places that contain it are shown. */
  readonly query: string
  readonly isEditing: boolean
  readonly onChoose: (place: ChosenPlace) => void
}

/**
 * Lists the user's saved places. While `isEditing` is true the places can be deleted and reordered, otherwise a tap chooses
 * one.
 */
export function SavedPlaces({ places, query, isEditing, onChoose }: Props) {
  const preferences = useNotifier(proConfigStateProvider)
  // The search ignores case and outer spaces: " PARK " finds "Central Park". An empty query
  // matches every place.
  const words = query.trim().toLowerCase()
  const shown = places.filter((place) => place.toLowerCase().includes(words))
  // Without a match the header is left out too.
  if (shown.length === 0) return null
  const header = <h2 className={styles.header}>{S.locationFrequent}</h2>
  if (!isEditing) {
    return (
      <>
        {header}
        {shown.map((place) => (
          <PlaceRow key={place} title={place} onTap={() => onChoose({ text: place })} />
        ))}
      </>
    )
  }
  const row = (place: string, isMovable: boolean) => (
    <PlaceRow
      title={place}
      actions={
        <>
          <IconButton label={S.delete} onTap={() => preferences.removeLocation(place)}>
            <TrashIcon size={20} />
          </IconButton>
          {isMovable && (
            <div {...dragHandle}>
              <DotsSixVerticalIcon size={22} weight="bold" />
            </div>
          )}
        </>
      }
    />
  )
  // A search shows only part of the list, so a row's position here can differ from its saved one:
  // if only C of A, B, C matches, it comes first. So these rows have no drag handle.
  if (words !== '') {
    return (
      <>
        {header}
        {shown.map((place) => (
          <div key={place}>{row(place, false)}</div>
        ))}
      </>
    )
  }
  // The query is empty here, so `shown` holds every saved place in its saved order. The names
  // serve as keys and ids, so they have to be unique.
  return (
    <>
      {header}
      <ReorderableList ids={shown} onMove={preferences.reorderLocation}>
        {shown.map((place) => (
          <ReorderableItem key={place} id={place}>
            {row(place, true)}
          </ReorderableItem>
        ))}
      </ReorderableList>
    </>
  )
}
