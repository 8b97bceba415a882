import { ConnectionLost, insisting } from './connection.ts'

/** For calls that can be said twice: when the core ends under one, it is said again to the next core. */
export async function untilAnswered<Result>(call: () => Promise<Result>, onLost = () => {}): Promise<Result> {
  insisting.calls++
  try {
    return await whenAnswered(call, onLost)
  } finally {
    insisting.calls--
  }
}

/** The same for what nobody loses by waiting: the page takes the diary from no other window for it. */
export async function whenAnswered<Result>(call: () => Promise<Result>, onLost = () => {}): Promise<Result> {
  for (;;) {
    try {
      return await call()
    } catch (error) {
      if (!(error instanceof ConnectionLost)) throw error
      onLost()
    }
  }
}
