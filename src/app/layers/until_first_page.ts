import { layers } from './layers.ts'

/** Until nothing lies on the first page: for what has to be read, and must come over nobody's writing. */
export async function untilFirstPage(): Promise<void> {
  while (layers.canPop) {
    await new Promise<void>((resolve) => {
      const stop = layers.layers.subscribe((open) => {
        if (open.length > 1) return
        resolve()
        queueMicrotask(() => stop())
      })
    })
  }
}
