import { computed, signal } from '@preact/signals-core'
import type { ReactNode } from 'react'

/** Content of the cover that blocks the whole app while a task runs. */
export interface LoadingCoverContent {
  readonly text: string
  /** Progress of the task from 0 to 1. */
  readonly share?: number | undefined
  /** Called when the user cancels the task. Without this function there is no button to cancel. */
  readonly onCancel?: (() => void) | undefined
  /** Content of the loading cover in place of the text and the progress. */
  readonly view?: ReactNode
}

const covers = signal<readonly LoadingCoverContent[]>([])

/** Content of the cover that blocks the whole app while a task runs. Undefined if there is none. */
export const loadingCover = computed(() => covers.value.at(-1))
export const isLoadingCoverShown = computed(() => loadingCover.value !== undefined)

/** Covers the whole app until `task` has ended, even if it fails. The task can change the text and progress on the cover. */
export async function withLoadingCover<Result>(
  text: string,
  task: (update: (next: LoadingCoverContent) => void) => Promise<Result>,
): Promise<Result> {
  let own: LoadingCoverContent = { text }
  covers.value = [...covers.value, own]
  const update = (next: LoadingCoverContent) => {
    const old = own
    own = next
    covers.value = covers.value.map((other) => (other === old ? own : other))
  }
  try {
    return await task(update)
  } finally {
    covers.value = covers.value.filter((other) => other !== own)
  }
}
