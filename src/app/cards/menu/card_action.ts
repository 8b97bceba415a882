import type { ProviderContainer } from '#app/providers/provider_container.ts'
import type { Action } from '#app/widgets/dialogs/action.ts'
import type { DiariesType } from '#common/records/entries/diaries_type.ts'
import type { Diary } from '#common/records/entries/diary.ts'

/** An entry on a card, as the finger meets it. */
export interface CardTarget {
  readonly diary: Diary
  readonly type: DiariesType
  readonly isPinned: boolean
  /** The diary's own: an action may outlast the card. */
  readonly ref: ProviderContainer
}

export type CardAction = Action<CardTarget>
