import { ConnectionLost, pendingRetries } from './connection.ts'

/** For calls that can be said twice: when the core ends under one, it is said again to the next core. */
export async function retryCall<Result>(call: () => Promise<Result>, onLost = () => {}): Promise<Result> {
  pendingRetries.calls++
  try {
    return await retryCallInBackground(call, onLost)
  } finally {
    pendingRetries.calls--
  }
}

/** The same for what nobody loses by waiting: the page takes the diary from no other window for it. */
export async function retryCallInBackground<Result>(
  call: () => Promise<Result>,
  onLost = () => {},
): Promise<Result> {
  for (;;) {
    try {
      return await call()
    } catch (error) {
      if (!(error instanceof ConnectionLost)) throw error
      onLost()
    }
  }
}
