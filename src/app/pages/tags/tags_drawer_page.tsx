/*
 * Shows tags in sections that can be folded, with a search field above and the total number below.
 * `useRows` flattens sections, tags and sub-tags into a single list, because the virtual list
 * takes one flat array. Taps on headers and arrows change `tagsDrawerInfoProvider`, which
 * `useRows` watches, so the rows are worked out anew. The search field writes its keyword to a
 * provider and filters nothing here.
 */
import { CaretDownIcon } from '@phosphor-icons/react/CaretDown'
import { CaretRightIcon } from '@phosphor-icons/react/CaretRight'
import { GearSixIcon } from '@phosphor-icons/react/GearSix'
import { PlusIcon } from '@phosphor-icons/react/Plus'
import { useRef } from 'react'
import { ScreenReaderTitle } from '#app/layers/screen_reader_title.tsx'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { tagListProvider } from '#app/state/tags/tag_list.ts'
import {
  drawerSearchTagKeywordProvider,
  type TagSection,
  tagSectionsProvider,
  tagsDrawerInfoProvider,
} from '#app/state/tags/tags_drawer.ts'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { PillTextField } from '#app/widgets/fields/pill_text_field.tsx'
import { VirtualList } from '#app/widgets/lists/virtual_list.tsx'
import type { Tag } from '#common/records/tags/tag.ts'
import { S } from '#common/texts/s.ts'
import { TagCellView } from './tag_cell_view.tsx'
import styles from './tags_drawer_page.module.css'

/**
 * The list tells the two kinds apart by whether `section` exists, so a tag row must not get a
 * property of that name. The ids have to differ between rows.
 */
type Row =
  | { readonly id: string; readonly section: TagSection['visibilityKey'] }
  | { readonly id: string; readonly tag: Tag; readonly isExpanded?: boolean }

/**
 * The height in pixels that the virtual list assumes for a row, the same for headers and tags.
 */
const rowHeight = () => 44

/** Drawer with all tags. A tap on a tag shows its entries. */
export function TagsDrawerPage() {
  const rows = useRows()
  // Counts the whole tag list rather than the rows, so folding doesn't change the total.
  const count = useWatch(tagListProvider, (tags) => tags.length)
  return (
    <div className={styles.drawer}>
      <ScreenReaderTitle text={S.tags} />
      <div className={styles.bar}>
        <IconButton label={S.tagConfig} onTap={NavigationHelper.goTagSettings}>
          <GearSixIcon size={22} />
        </IconButton>
        <TagSearchView />
        <IconButton label={S.createNewTag} onTap={NavigationHelper.goEditOrCreateTagPage}>
          <PlusIcon size={22} />
        </IconButton>
      </div>
      <div className={styles.list}>
        <VirtualList
          items={rows}
          estimate={rowHeight}
          footer={<p className={styles.end}>{S.totalTagCount(count)}</p>}
        >
          {(row) =>
            'section' in row ? (
              <SectionHeader section={row.section} />
            ) : (
              <TagCellView tag={row.tag} isExpanded={row.isExpanded} />
            )
          }
        </VirtualList>
      </div>
    </div>
  )
}

/** Returns the visible rows of the tags drawer, without those in collapsed sections or below collapsed tags. */
function useRows(): readonly Row[] {
  // What remains after taking out `expandTags` are the flags of the sections, which can be looked
  // up by `visibilityKey`.
  const { expandTags, ...isOpen } = useWatch(tagsDrawerInfoProvider)
  return useWatch(tagSectionsProvider).flatMap(({ visibilityKey: section, tags }): Row[] => {
    // An empty archive has no header at all, while the other sections keep theirs even without
    // tags.
    if (section === 'archivedVisible' && tags.length === 0) return []
    const shown = isOpen[section] ? tags : []
    return [
      { id: section, section },
      ...shown.flatMap((tag): Row[] => {
        // Tags are expanded until somebody collapses them, as a tag without a stored value counts
        // as true.
        const isExpanded = expandTags?.[tag.id] ?? true
        const children = isExpanded ? tag.children : []
        // The section in the id keeps rows apart if a tag appears in two sections. Sub-tag rows
        // have no `isExpanded`, by which `TagCellView` recognizes them. An open section with tag A
        // and its sub-tags B and C gives four rows: header, A, B, C. With A collapsed, two remain,
        // and with the section closed, just the header.
        return [
          { id: `${section} ${tag.id}`, tag, isExpanded },
          ...children.map((child) => ({ id: `${section} ${child.id}`, tag: child })),
        ]
      }),
    ]
  })
}

/**
 * A function, so the texts are read at each call and not once when the module loads.
 */
const titles = (): Readonly<Record<TagSection['visibilityKey'], string>> => ({
  pinVisible: S.pinnedTags,
  normalVisible: S.allTags,
  archivedVisible: S.archivedTag,
})

function SectionHeader({ section }: { readonly section: TagSection['visibilityKey'] }) {
  const info = useNotifier(tagsDrawerInfoProvider)
  const isOpen = useWatch(tagsDrawerInfoProvider, (visibility) => visibility[section])
  const Arrow = isOpen ? CaretDownIcon : CaretRightIcon
  return (
    <button
      type="button"
      className={styles.sectionHeader}
      aria-expanded={isOpen}
      onClick={() => info.toggle(section)}
    >
      {titles()[section]}
      <Arrow size={16} weight="bold" />
    </button>
  )
}

function TagSearchView() {
  const field = useRef<HTMLInputElement>(null)
  const keyword = useWatch(drawerSearchTagKeywordProvider)
  const search = useNotifier(drawerSearchTagKeywordProvider)
  // The field is uncontrolled, so a new keyword doesn't change its text, and both have to be
  // emptied. It can't simply show the keyword: that is trimmed, and a space typed at the end would
  // vanish before the next word.
  const clear = () => {
    if (field.current) field.current.value = ''
    search.change('')
  }
  return (
    <PillTextField
      isInBar
      className={styles.field}
      ref={field}
      defaultValue={keyword}
      hint={S.searchTags}
      enterKeyHint="done"
      onInput={({ currentTarget }) => search.change(currentTarget.value.trim())}
      onClear={keyword === '' ? undefined : clear}
    />
  )
}
