import { computed, signal } from '@preact/signals-core'

const texts = signal<readonly { readonly text: string }[]>([])

/** What the loading cover says while it lies over everything; undefined while nothing is under way. */
export const loadingText = computed(() => texts.value.at(-1)?.text)

/** Covers the page until the task has ended, however it ends. A long task may say more on its way. */
export async function withLoading<Result>(
  text: string,
  task: (say: (text: string) => void) => Promise<Result>,
): Promise<Result> {
  let mine = { text }
  texts.value = [...texts.value, mine]
  const say = (next: string) => {
    const old = mine
    mine = { text: next }
    texts.value = texts.value.map((other) => (other === old ? mine : other))
  }
  try {
    return await task(say)
  } finally {
    texts.value = texts.value.filter((other) => other !== mine)
  }
}
