import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider } from '#app/providers/provider.ts'
import { PinYin } from '#common/records/tags/pin_yin.ts'
import type { Tag } from '#common/records/tags/tag.ts'
import { buildTagTree } from '#common/records/tags/tag_tree.ts'
import { tagListProvider } from './tag_list.ts'

/** The tags as a tree: those of the first level, each with its children. */
class Level1TagList extends Notifier<readonly Tag[]> {
  build(): readonly Tag[] {
    const tags = this.ref.watch(tagListProvider)
    void this.#sortByPronunciation(tags)
    return buildTagTree(tags)
  }

  /** Sorts Chinese names by their pronunciation as soon as the pronunciations are loaded. */
  async #sortByPronunciation(tags: readonly Tag[]): Promise<void> {
    const hasChanged = await PinYin.load(tags.map(({ tag }) => tag))
    if (hasChanged) this.ref.invalidate(level1TagListProvider)
  }
}

export const level1TagListProvider = notifierProvider('level1TagListProvider', () => new Level1TagList())
