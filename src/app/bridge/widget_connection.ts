import { signal } from '@preact/signals-core'
import { noAccessCode } from '#common/calls/close_codes.ts'
import { lockedAway, type WidgetData } from '#common/records/widgets/widget_data.ts'
import { authenticate, diaryKey, dropDiaryKey, keepDiaryKey } from './diary_key.ts'
import { adoptMediaToken } from './media.ts'

/** What the core has sent last. While the diary is away it stays, unless that has a lock. */
export const widgetData = signal<WidgetData | null>(null)

/** This browser has no key to the diary. */
export const hasNoKey = signal(false)

const pause = 2000

/** Listens to the diary, beside the page that has it, and goes on listening. */
export function subscribeToWidgetData(): void {
  const socket = new WebSocket(`ws://${location.host}/widgets`)
  const listen = async () => {
    const { token, key } = await authenticate(socket, location.host, diaryKey())
    adoptMediaToken(token)
    keepDiaryKey(key)
    socket.addEventListener('message', ({ data }) => {
      widgetData.value = JSON.parse(data)
    })
  }
  // Somebody else has the diary's port.
  listen().catch(() => socket.close())
  socket.addEventListener('close', ({ code }) => {
    const shown = widgetData.value
    if (shown?.hasLock) widgetData.value = { ...shown, ...lockedAway }
    if (code === noAccessCode && !dropDiaryKey()) hasNoKey.value = true
    else setTimeout(subscribeToWidgetData, pause)
  })
}
