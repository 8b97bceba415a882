import { useState } from 'react'
import { useSingleRun } from '#app/widgets/use_single_run.ts'

/**
 * Runs `work` once at a time, and returns whether it is running. The page should show that, because a slow server makes users
 * tap again.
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
