import { plainText } from '#app/cards/body/long_body.ts'
import { isSealed } from '#app/cards/is_sealed.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { AppListTile } from '#app/widgets/rows/app_list_tile.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import type { CardAction, TouchedCard } from './card_action.ts'
import styles from './diary_piece_op_view.module.css'

interface Props {
  readonly card: TouchedCard
  readonly sections: readonly (readonly CardAction[])[]
}

/** What can be done with an entry. The sheet answers what was chosen, so that it has left when that begins. */
export function DiaryPieceOpView({ card, sections }: Props) {
  const offered = sections.map((actions) => actions.filter(({ may }) => may?.(card) ?? true))
  const { diary } = card
  return (
    <>
      {/* What the card hides, its menu doesn't tell. */}
      <p className={styles.words}>{!diary.blur && !isSealed(diary) && plainText(diary.event)}</p>
      {offered
        .filter((actions) => actions.length > 0)
        .map((actions) => (
          <AppSection key={actions[0]?.title(card)}>
            {actions.map((action) => (
              <Row key={action.title(card)} card={card} action={action} />
            ))}
          </AppSection>
        ))}
      <AppSafeBottomSpace height={8} />
    </>
  )
}

function Row({ card, action }: { readonly card: TouchedCard; readonly action: CardAction }) {
  const { icon: Icon, isDestructive } = action
  const color = isDestructive && 'var(--accent)'
  return (
    <AppListTile
      title={action.title(card)}
      subtitle={action.subtitle?.()}
      titleColor={color}
      leading={<Icon size={22} color={color} />}
      trailing={false}
      onTap={() => NavigationHelper.pop(action)}
    />
  )
}
