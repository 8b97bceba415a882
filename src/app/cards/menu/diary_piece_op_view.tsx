import { plainText } from '#app/cards/body/long_body.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { AppListTile } from '#app/widgets/rows/app_list_tile.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { blur } from './blur.ts'
import type { CardAction, TouchedCard } from './card_action.ts'
import { copyAsTemplate } from './copy_as_template.ts'
import { copyText } from './copy_text.ts'
import { deleteEntry } from './delete_entry.ts'
import styles from './diary_piece_op_view.module.css'
import { pin } from './pin.ts'
import { saveFiles } from './save_files.ts'
import { viewDetails } from './view_details.ts'

const sections: readonly (readonly CardAction[])[] = [
  [copyText, copyAsTemplate],
  [viewDetails, blur, pin],
  [saveFiles],
  [deleteEntry],
]

/** All that can be done with an entry. The sheet answers what was chosen, so that it has left when that begins. */
export function DiaryPieceOpView({ card }: { readonly card: TouchedCard }) {
  const offered = sections.map((actions) => actions.filter(({ may }) => may?.(card) ?? true))
  return (
    <>
      <p className={styles.words}>{plainText(card.diary.event)}</p>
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
