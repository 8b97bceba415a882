import { AppHelper } from '#app/bridge/app_helper.ts'
import { core } from '#app/bridge/core.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider } from '#app/providers/provider.ts'
import { refreshOnChange } from '#app/state/refresh_on_change.ts'
import { IdHelper } from '#common/ids/id_helper.ts'
import { Tag } from '#common/records/tags/tag.ts'
import { DiaryTagDataMapper, TagMapper } from '#common/records/tags/tag_mapper.ts'
import { diaryTag } from '#common/tables/diary_tag.ts'
import { S } from '#common/texts/s.ts'
import { now } from '#common/time/clock.ts'

/** All living tags, of both levels, in the order of the database. What was made since the last refresh comes first. */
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
      // The person may have made a tag meanwhile, and must not lose it from sight.
    } while (this.state !== before)
    this.state = tags
  }

  /** Makes a tag, and from "Work/Daily" its parent too if there is none. Tells the person why when it can't. */
  addTag(name: string): Tag | null {
    if (name === '') return null
    const names = name.split('/')
    const ownName = names.at(-1) ?? ''
    const parentName = names.length > 1 ? names[0] : undefined
    if (ownName === '' || parentName === '') return refuse(S.tagCannotBeEmpty)
    if (this.#named(ownName)) return refuse(S.tagCreateExistHint(ownName))
    if (parentName === undefined) return this.#add([newTag(ownName)])

    const parent = this.#named(parentName)
    if (parent && TagMapper.hasParent(parent)) return refuse(S.tagParentMustBeFirstLevel(parentName))
    if (parent) return this.#add([newTag(ownName, parent)])
    const newParent = newTag(parentName)
    return this.#add([{ ...newParent, position: -2 }, newTag(ownName, newParent)])
  }

  /** Makes those of these tags that there aren't yet, and says nothing of the others. */
  async addMissing(names: readonly string[]): Promise<void> {
    await this.refresh()
    const time = now()
    const missing = names.filter((name) => !this.#named(name)).map((name) => newTag(name, undefined, time))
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

  /** Takes the tag as it is to be; one that is marked as deleted goes. */
  updateTag(tag: Tag | null): void {
    if (tag) void this.#replace(tag)
  }

  /** Whether other tags stand below it, be they archived or pinned elsewhere. */
  hasSecondaryTags({ id }: Tag): boolean {
    return this.state.some(({ parentId }) => parentId === id)
  }

  /** Puts it behind all other pinned tags. */
  pinTag(tag: Tag): void {
    const last = Math.max(0, ...this.state.map(({ pinPosition }) => pinPosition))
    void this.#replace({ ...tag, pinPosition: last + 1, updateTime: now() })
  }

  #named(name: string): Tag | undefined {
    return this.state.find(({ tag }) => tag === name)
  }

  /** Answers the last of the tags. */
  #add(tags: readonly Tag[]): Tag | null {
    void this.showAndWrite([...tags, ...this.state], () =>
      core.diaryTagDao.addTags(tags.map(TagMapper.toData)),
    )
    return tags.at(-1) ?? null
  }

  async #replace(tag: Tag): Promise<void> {
    if (!this.state.some(({ id }) => id === tag.id)) return
    const row = TagMapper.toData(tag)
    // Pages hand over what they show: with the children that it has in the tree, and its parent's name.
    const alone = DiaryTagDataMapper.toModel(row)
    const tags = this.state.flatMap((known) => (known.id !== tag.id ? known : tag.deleted ? [] : alone))
    await this.showAndWrite(tags, () => core.diaryTagDao.updateAll([row]))
  }
}

export const tagListProvider = notifierProvider('tagListProvider', () => new TagList())

function newTag(name: string, parent?: Tag, time = now()): Tag {
  // A child can bear the name of a parent that is as new.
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

function refuse(reason: string): null {
  ToastHelper.showToast(reason)
  return null
}
