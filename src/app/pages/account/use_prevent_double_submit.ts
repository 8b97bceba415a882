import { useState } from 'react'
import { useSingleRun } from '#app/widgets/use_single_run.ts'

/**
 * Returns a function that starts the request `work`, and whether that request is running. While it runs, further calls do
 * nothing. The page should show that it is running, because a slow server makes users tap again.
 */
export function usePreventDoubleSubmit(
  work: () => Promise<unknown>,
): readonly [send: () => void, isSending: boolean] {
  const [isSending, setSending] = useState(false)
  const send = useSingleRun(() => {
    setSending(true)
    return work().finally(() => setSending(false))
  })
  return [send, isSending]
}
