/*
 * Draws a row of the drawer from three parts: a button that makes the tag the current list of the
 * home page, a button for the tag's menu, and an arrow that folds its sub-tags. The row holds no
 * state. It reads the current list, the counts and the folding from shared providers, and its taps
 * write back to them or open the menu.
 */
import { CaretDownIcon } from '@phosphor-icons/react/CaretDown'
import { CaretRightIcon } from '@phosphor-icons/react/CaretRight'
import { DotsThreeVerticalIcon } from '@phosphor-icons/react/DotsThreeVertical'
import { HashIcon } from '@phosphor-icons/react/Hash'
import { AppGlobalRef } from '#app/providers/app_global_ref.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { homePageStateProvider } from '#app/state/home/chosen_home_list.ts'
import { tagsCountInfoProvider, tagsDrawerInfoProvider } from '#app/state/tags/tags_drawer.ts'
import type { Tag } from '#common/records/tags/tag.ts'
import { TagMapper } from '#common/records/tags/tag_mapper.ts'
import { S } from '#common/texts/s.ts'
import { openTagMenu } from './open_tag_menu.tsx'
import styles from './tag_cell_view.module.css'

interface Props {
  readonly tag: Tag
  /** Whether the tag's sub-tags are shown below it. Undefined if the tag is a sub-tag itself. */
  readonly isExpanded?: boolean | undefined
}

/** One row of the tags drawer. A tap shows the tag's entries. */
export function TagCellView({ tag, isExpanded }: Props) {
  const home = useNotifier(homePageStateProvider)
  const isCurrent = useWatch(homePageStateProvider, ({ homeDiaryType }) => homeDiaryType.id === tag.id)
  // Without an emoji, the hash icon takes its place. The `||` below covers an empty text as well
  // as a missing one.
  const emoji = TagMapper.firstEmoji(tag)
  return (
    <div className={styles.cell} data-current={isCurrent} data-child={isExpanded === undefined}>
      <button type="button" className={styles.open} onClick={() => home.setAsTag(tag.id)}>
        <span className={styles.sign}>{emoji || <HashIcon size={20} />}</span>
        <span className={styles.name}>{TagMapper.orderTag(tag)}</span>
        <Count tag={tag} />
      </button>
      <button
        type="button"
        className={styles.more}
        aria-label={`${TagMapper.orderTag(tag)}, ${S.moreActions}`}
        onClick={() => void openTagMenu({ tag, ref: AppGlobalRef.ref })}
      >
        <DotsThreeVerticalIcon size={20} weight="bold" />
      </button>
      <ExpandButton tag={tag} isExpanded={isExpanded} />
    </div>
  )
}

/**
 * Shows the number of the tag's own entries. If the tag has sub-tags, the number including their entries follows, as in "3/8".
 */
function Count({ tag }: Props) {
  // Counts as zero while the numbers aren't there yet, and also for a tag that has no entry in
  // them.
  const { own, all } = useWatch(tagsCountInfoProvider, ({ value }) => value?.[tag.id]) ?? { own: 0, all: 0 }
  if (own === 0 && all === 0 && !TagMapper.hasChildren(tag)) return null
  // A tag with sub-tags gets both numbers even if they are equal: 3 and 3 give "3/3", but just "3"
  // for a tag without sub-tags. Differing numbers are always shown as a pair.
  const isFamily = own !== all || TagMapper.hasChildren(tag)
  return <span className={styles.count}>{isFamily ? `${own}/${all}` : own}</span>
}

function ExpandButton({ tag, isExpanded }: Props) {
  // Has to stay above the early return, since React needs the same hooks in each render.
  const info = useNotifier(tagsDrawerInfoProvider)
  // Sub-tags and tags without sub-tags have nothing to fold. The empty span has the button's
  // class, so it can keep the place of the arrow in the row.
  if (isExpanded === undefined || !TagMapper.hasChildren(tag)) return <span className={styles.expand} />
  const Arrow = isExpanded ? CaretDownIcon : CaretRightIcon
  return (
    <button
      type="button"
      className={styles.expand}
      aria-label={`${TagMapper.orderTag(tag)}, ${isExpanded ? S.collapse : S.expand}`}
      aria-expanded={isExpanded}
      onClick={() => info.setExpand(tag.id, !isExpanded)}
    >
      <Arrow size={16} weight="bold" />
    </button>
  )
}
