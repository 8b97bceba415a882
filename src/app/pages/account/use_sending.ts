import { useState } from 'react'
import { useOnce } from '#app/widgets/use_once.ts'

/** Tells also whether the work is under way: the server may take its time, and whoever sees nothing taps again. */
export function useSending(work: () => Promise<unknown>): readonly [send: () => void, isSending: boolean] {
  const [isSending, setSending] = useState(false)
  const send = useOnce(() => {
    setSending(true)
    return work().finally(() => setSending(false))
  })
  return [send, isSending]
}
