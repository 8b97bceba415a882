import { computed, signal } from '@preact/signals-core'
import type { ReactNode } from 'react'

/** What the loading cover says. */
export interface Loading {
  readonly text: string
  /** How much is done, from 0 to 1. */
  readonly share?: number | undefined
  /** Without it, whatever is under way can't be stopped. */
  readonly onCancel?: (() => void) | undefined
  /** Stands there in place of all that, where there is more to see. */
  readonly view?: ReactNode
}

const all = signal<readonly Loading[]>([])

/** What lies over everything while something must not be disturbed; undefined while nothing is under way. */
export const loading = computed(() => all.value.at(-1))
export const isLoading = computed(() => loading.value !== undefined)

/** Covers the page until the task has ended, however it ends. A long task may say more on its way. */
export async function withLoading<Result>(
  text: string,
  task: (say: (next: Loading) => void) => Promise<Result>,
): Promise<Result> {
  let mine: Loading = { text }
  all.value = [...all.value, mine]
  const say = (next: Loading) => {
    const old = mine
    mine = next
    all.value = all.value.map((other) => (other === old ? mine : other))
  }
  try {
    return await task(say)
  } finally {
    all.value = all.value.filter((other) => other !== mine)
  }
}
