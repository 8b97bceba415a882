import { useState } from 'react'
import { useSingleRun } from '#app/widgets/use_single_run.ts'

/** Tells also whether the work is under way: the server may take its time, and whoever sees nothing taps again. */
export function useSending(work: () => Promise<unknown>): readonly [send: () => void, isSending: boolean] {
  const [isSending, setSending] = useState(false)
  const send = useSingleRun(() => {
    setSending(true)
    return work().finally(() => setSending(false))
  })
  return [send, isSending]
}
