import { computed, signal } from '@preact/signals-core'

const texts = signal<readonly { readonly text: string }[]>([])

/** What the loading cover says while it lies over everything; undefined while nothing is under way. */
export const loadingText = computed(() => texts.value.at(-1)?.text)

/** Covers the page until the task has ended, however it ends. */
export async function withLoading<Result>(text: string, task: () => Promise<Result>): Promise<Result> {
  const mine = { text }
  texts.value = [...texts.value, mine]
  try {
    return await task()
  } finally {
    texts.value = texts.value.filter((other) => other !== mine)
  }
}
