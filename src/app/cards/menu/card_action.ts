import type { Icon } from '@phosphor-icons/react'
import type { ProviderContainer } from '#app/providers/provider_container.ts'
import type { DiariesType } from '#common/records/entries/diaries_type.ts'
import type { Diary } from '#common/records/entries/diary.ts'

/** An entry on a card, as the finger meets it. */
export interface TouchedCard {
  readonly diary: Diary
  readonly type: DiariesType
  readonly isPinned: boolean
  /** The diary's own: an action may outlast the card. */
  readonly ref: ProviderContainer
}

/** One thing that can be done with an entry, all of it in one place. */
export interface CardAction {
  readonly icon: Icon
  title(card: TouchedCard): string
  /** Says more where the title could be misread. */
  subtitle?(): string
  /** Whether it is offered; left out, it always is. */
  may?(card: TouchedCard): boolean
  /** What destroys something is marked. */
  readonly isDestructive?: true
  run(card: TouchedCard): unknown
}
