import { core } from '#app/bridge/core.ts'
import { AsyncValue } from '#app/providers/async_value.ts'
import { Notifier } from '#app/providers/notifier.ts'
import { family, notifierProvider, provider } from '#app/providers/provider.ts'
import { coreQuery } from '#app/state/core_query.ts'
import { drawerTagListProvider } from '#app/state/tags/ordered_tags.ts'
import type { AlbumTabType } from '#common/records/media/album_entry.ts'
import { MediaType } from '#common/records/media/media_type.ts'
import { TagList } from '#common/records/tags/filter_and_sort_tags.ts'
import type { Tag } from '#common/records/tags/tag.ts'
import { diaryPieceTagRel } from '#common/tables/entry_tag_link_table.ts'
import { diaryTag } from '#common/tables/tag_table.ts'
import { type AppMedia, albumProvider } from './album.ts'

export interface AlbumFilterState {
  /** Type of the album items to show. Null for all types. */
  readonly mediaType: MediaType | null
  /** Tags by which the album is filtered. An item must have one of these tags, or a child of one. */
  readonly selectedTagIds: readonly string[]
  /** Whether album items without any tag are shown too. */
  readonly includeNoTag: boolean
}

/** The current filter of the album. It is reset when the user leaves the page. */
class AlbumFilter extends Notifier<AlbumFilterState> {
  build(): AlbumFilterState {
    return { mediaType: null, selectedTagIds: [], includeNoTag: false }
  }

  change(changes: Partial<AlbumFilterState>): void {
    this.state = { ...this.state, ...changes }
  }
}

export const albumFilterStateProvider = notifierProvider(
  'albumFilterStateProvider',
  () => new AlbumFilter(),
  {
    autoDispose: true,
  },
)

/** Ids of the tags of each entry, by the entry's id. Deleted tags are left out. */
const tagsOfDiariesProvider = coreQuery('tagsOfDiariesProvider', [diaryPieceTagRel, diaryTag], () =>
  core.diaryTagRelDao.tagsOfDiaries(),
)

export const filteredAlbumProvider = family((tab: AlbumTabType) =>
  provider<AsyncValue<readonly AppMedia[]>>(
    `filteredAlbumProvider ${tab}`,
    (ref) => {
      const album = ref.watch(albumProvider(tab))
      const { mediaType, selectedTagIds, includeNoTag } = ref.watch(albumFilterStateProvider)
      const hasWantedType = ({ media }: AppMedia) =>
        mediaType === 'image' ? MediaType.isPhoto(media.mediaType) : media.mediaType === mediaType
      const ofWantedType = (medias: readonly AppMedia[]) =>
        mediaType === null ? medias : medias.filter(hasWantedType)
      if (!album.value) return album
      if (selectedTagIds.length === 0 && !includeNoTag) return { ...album, value: ofWantedType(album.value) }

      const tagsOf = ref.watch(tagsOfDiariesProvider)
      if (!tagsOf.value)
        return tagsOf.status === 'error' ? AsyncValue.error(tagsOf.error) : AsyncValue.loading()
      const tagIdsByDiary = tagsOf.value
      const chosen = new Set(selectedTagIds)
      for (const { id, parentId } of ref.watch(drawerTagListProvider)) {
        if (parentId && selectedTagIds.includes(parentId)) chosen.add(id)
      }
      const hasTag = ({ owner }: AppMedia) => {
        const tags = tagIdsByDiary[owner.diaryId] ?? []
        return tags.length === 0 ? includeNoTag : tags.some((id) => chosen.has(id))
      }
      return { ...album, value: ofWantedType(album.value).filter(hasTag) }
    },
    { autoDispose: true },
  ),
)

interface AlbumSelectableTag {
  readonly tag: Tag
  /** Number of items in the album that have this tag. */
  readonly count: number
}

/** The tags of the entries in the album and the parents of these tags. The most frequent ones come first. */
export const albumSelectableTagsProvider = family((tab: AlbumTabType) =>
  provider<AsyncValue<readonly AlbumSelectableTag[]>>(
    `albumSelectableTagsProvider ${tab}`,
    (ref) => {
      const album = ref.watch(albumProvider(tab))
      const tagsOf = ref.watch(tagsOfDiariesProvider)
      const tags = ref.watch(drawerTagListProvider)
      if (album.status === 'error') return AsyncValue.error(album.error)
      if (tagsOf.status === 'error') return AsyncValue.error(tagsOf.error)
      if (!album.value || !tagsOf.value) return AsyncValue.loading()
      const counts = new Map<string, number>()
      for (const { owner } of album.value) {
        for (const id of tagsOf.value[owner.diaryId] ?? []) counts.set(id, (counts.get(id) ?? 0) + 1)
      }
      const isOffered = ({ id, children }: Tag) =>
        counts.has(id) || children.some((child) => counts.has(child.id))
      const offered = TagList.sortedByPinYin(tags.filter(isOffered)).map((tag) => ({
        tag,
        count: counts.get(tag.id) ?? 0,
      }))
      return AsyncValue.value(offered.sort((a, b) => b.count - a.count || a.tag.level - b.tag.level))
    },
    { autoDispose: true },
  ),
)
