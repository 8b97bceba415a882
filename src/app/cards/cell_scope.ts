import { provider } from '#app/providers/provider.ts'

/** What a list tells its cards beside the entry, the style and the kind of list, which `list_providers.ts` has. */
export const diaryIsFirstProvider = provider('diaryIsFirstProvider', () => false, { autoDispose: true })
export const diaryIsLastProvider = provider('diaryIsLastProvider', () => false, { autoDispose: true })

/** Whether the day stands before the time, because the list doesn't say it. */
export const diaryShowDateProvider = provider('diaryShowDateProvider', () => false, { autoDispose: true })

/** The words that a search has found there; cards mark them. */
export const foundWordsProvider = provider('foundWordsProvider', () => '', { autoDispose: true })
