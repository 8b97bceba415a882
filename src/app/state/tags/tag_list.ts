import { core } from '#app/bridge/core.ts'
import { AppHelper } from '#app/bridge/device_facts.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider } from '#app/providers/provider.ts'
import { refreshOnChange } from '#app/state/refresh_on_change.ts'
import { IdHelper } from '#common/ids/id_helper.ts'
import { Tag } from '#common/records/tags/tag.ts'
import { DiaryTagDataMapper, TagMapper } from '#common/records/tags/tag_mapper.ts'
import { diaryTag } from '#common/tables/tag_table.ts'
import { S } from '#common/texts/s.ts'
import { now } from '#common/time/clock.ts'

/**
 * All tags of both levels that aren't deleted, in the order of the database. Tags that were added since the last refresh come
 * first.
 */
class TagList extends Notifier<readonly Tag[]> {
  build(): readonly Tag[] {
    refreshOnChange(this.ref, [diaryTag], () => this.refresh())
    return []
  }

  async refresh(): Promise<void> {
    let before: readonly Tag[]
    let tags: readonly Tag[]
    do {
      before = this.state
      tags = (await core.diaryTagDao.getUnDeletedTags()).map(DiaryTagDataMapper.toModel)
      // Loads the tags again if the list has changed meanwhile. Otherwise a tag that the user has just added would disappear.
    } while (this.state !== before)
    this.state = tags
  }

  /**
   * Adds a tag. For "Work/Daily", it also adds the parent if there is none. If the name isn't possible, a toast says why, and
   * the result is null.
   */
  addTag(name: string): Tag | null {
    if (name === '') return null
    const names = name.split('/')
    const ownName = names.at(-1) ?? ''
    const parentName = names.length > 1 ? names[0] : undefined
    if (ownName === '' || parentName === '') return reject(S.tagCannotBeEmpty)
    if (this.#findByName(ownName)) return reject(S.tagCreateExistHint(ownName))
    if (parentName === undefined) return this.#add([newTag(ownName)])

    const parent = this.#findByName(parentName)
    if (parent && TagMapper.hasParent(parent)) return reject(S.tagParentMustBeFirstLevel(parentName))
    if (parent) return this.#add([newTag(ownName, parent)])
    const newParent = newTag(parentName)
    return this.#add([{ ...newParent, position: -2 }, newTag(ownName, newParent)])
  }

  /** Adds tags with those of these names that don't exist yet. Shows no message about the others. */
  async addMissing(names: readonly string[]): Promise<void> {
    await this.refresh()
    const time = now()
    const missing = names
      .filter((name) => !this.#findByName(name))
      .map((name) => newTag(name, undefined, time))
    if (missing.length === 0) return
    await this.showAndWrite([...missing, ...this.state], () =>
      core.diaryTagDao.addTags(missing.map(TagMapper.toData)),
    )
  }

  async editTag(tag: Tag, newName: string): Promise<void> {
    if (newName === tag.tag) return
    if (!newName.includes('/')) await this.#replace({ ...tag, tag: newName, updateTime: now() })
    else if (TagMapper.hasParent(tag)) ToastHelper.showToast(S.maxTwoLevelTags)
    else this.addTag(newName)
  }

  /** Shows and saves the new version of a tag. If it is marked as deleted, the tag disappears. */
  updateTag(tag: Tag | null): void {
    if (tag) void this.#replace(tag)
  }

  /** Whether the tag has children, including archived and pinned ones. */
  hasSecondaryTags({ id }: Tag): boolean {
    return this.state.some(({ parentId }) => parentId === id)
  }

  /** Pins a tag after all other pinned tags. */
  pinTag(tag: Tag): void {
    const last = Math.max(0, ...this.state.map(({ pinPosition }) => pinPosition))
    void this.#replace({ ...tag, pinPosition: last + 1, updateTime: now() })
  }

  #findByName(name: string): Tag | undefined {
    return this.state.find(({ tag }) => tag === name)
  }

  /** Adds tags before all others. Returns the last of the added tags. */
  #add(tags: readonly Tag[]): Tag | null {
    void this.showAndWrite([...tags, ...this.state], () =>
      core.diaryTagDao.addTags(tags.map(TagMapper.toData)),
    )
    return tags.at(-1) ?? null
  }

  async #replace(tag: Tag): Promise<void> {
    if (!this.state.some(({ id }) => id === tag.id)) return
    const row = TagMapper.toData(tag)
    // `tag` comes from the tag tree and has children and a parent's name. The list needs it without them.
    const plainTag = DiaryTagDataMapper.toModel(row)
    const tags = this.state.flatMap((known) => (known.id !== tag.id ? known : tag.deleted ? [] : plainTag))
    await this.showAndWrite(tags, () => core.diaryTagDao.updateAll([row]))
  }
}

export const tagListProvider = notifierProvider('tagListProvider', () => new TagList())

function newTag(name: string, parent?: Tag, time = now()): Tag {
  // A child tag can have the same name as its parent and be created at the same time, but their ids must differ.
  const id = IdHelper.uniqueId(AppHelper.facts, time, parent ? `tag_${parent.id}_${name}` : `tag_${name}`)
  return Tag.of({
    id,
    tag: name,
    parentId: parent?.id ?? null,
    level: parent ? 2 : 1,
    position: -1,
    archived: false,
    deleted: false,
    createTime: time,
    updateTime: time,
  })
}

function reject(reason: string): null {
  ToastHelper.showToast(reason)
  return null
}
