import { ConnectionLost, pendingRetries } from './connection.ts'

/** Repeats a call to the core if the connection is lost during it. Use this only for calls that may run twice. */
export async function retryCall<Result>(call: () => Promise<Result>, onLost = () => {}): Promise<Result> {
  pendingRetries.calls++
  try {
    return await retryCallInBackground(call, onLost)
  } finally {
    pendingRetries.calls--
  }
}

/** Like `retryCall`, for calls that can wait: the page doesn't take the diary from another tab for them. */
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
