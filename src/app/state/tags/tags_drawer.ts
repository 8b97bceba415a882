import { core } from '#app/bridge/core.ts'
import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider, provider } from '#app/providers/provider.ts'
import { coreQuery } from '#app/state/core_query.ts'
import { SettingRecordNotifier } from '#app/state/setting_record_notifier.ts'
import type { TagsDrawerVisibility } from '#common/records/tags/expanded_tag_sections.ts'
import { TagList } from '#common/records/tags/filter_and_sort_tags.ts'
import type { Tag } from '#common/records/tags/tag.ts'
import { diaryPieceTagRel } from '#common/tables/entry_tag_link_table.ts'
import { diaryTag } from '#common/tables/tag_table.ts'
import { level1TagListProvider } from './first_level_tags_with_children.ts'

/** Which sections of the tags drawer are open. This is stored. */
class TagsDrawerInfo extends SettingRecordNotifier<'kTagsDrawerInfoPreference'> {
  constructor() {
    super('kTagsDrawerInfoPreference')
  }

  toggle(section: TagSection['visibilityKey']): void {
    this.change(section, !this.state[section])
  }

  setExpand(tagId: string, isExpanded: boolean): void {
    this.change('expandTags', { ...this.state.expandTags, [tagId]: isExpanded })
  }
}

export const tagsDrawerInfoProvider = notifierProvider('tagsDrawerInfoProvider', () => new TagsDrawerInfo())

class DrawerSearchTagKeyword extends Notifier<string> {
  build(): string {
    return ''
  }

  change(keyword: string): void {
    this.state = keyword
  }
}

export const drawerSearchTagKeywordProvider = notifierProvider(
  'drawerSearchTagKeywordProvider',
  () => new DrawerSearchTagKeyword(),
)

/** How many entries each tag has. */
export const tagsCountInfoProvider = coreQuery('tagsCountInfoProvider', [diaryPieceTagRel, diaryTag], () =>
  core.diaryTagRelDao.countDiariesByTag(),
)

export interface TagSection {
  /** Name of the stored field that says whether this section is open. */
  readonly visibilityKey: Exclude<keyof TagsDrawerVisibility, 'expandTags'>
  /** The tags of this section: first-level tags with their children, and some children without their parent. */
  readonly tags: readonly Tag[]
}

/** All tags that match the search field: the pinned ones, the normal ones, and the archived ones. */
export const tagSectionsProvider = provider<readonly TagSection[]>('tagSectionsProvider', (ref) => {
  const tags = ref.watch(level1TagListProvider)
  const keyword = ref.watch(drawerSearchTagKeywordProvider)
  const found = (section: readonly Tag[]) => TagList.levelToSearchTag(section, keyword)
  return [
    { visibilityKey: 'pinVisible', tags: found(TagList.level1ToPinTag(tags)) },
    { visibilityKey: 'normalVisible', tags: found(TagList.level1ToNormalTag(tags)) },
    { visibilityKey: 'archivedVisible', tags: found(TagList.level1ToArchivedTag(tags)) },
  ]
})
