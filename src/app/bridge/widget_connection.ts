import { signal } from '@preact/signals-core'
import { noAccessCode } from '#common/calls/web_socket_close_codes.ts'
import { lockedWidgetData, type WidgetData } from '#common/records/widgets/widget_data.ts'
import { accessKey, authenticate, rejectAccessKey, storeAccessKey } from './access_key.ts'
import { setMediaToken } from './media_urls.ts'

/** The latest widget data from the core. They stay visible while the core can't be reached, unless the diary has a lock. */
export const widgetData = signal<WidgetData | null>(null)

/** Whether this browser has no valid key for the diary. */
export const hasNoAccess = signal(false)

const reconnectDelay = 2000

/**
 * Receives the data for the home screen widgets, and reconnects whenever the connection is lost. The page that shows the diary
 * stays connected.
 */
export function subscribeToWidgetData(): void {
  const socket = new WebSocket(`ws://${location.host}/widgets`)
  const listen = async () => {
    const { token, key } = await authenticate(socket, location.host, accessKey())
    setMediaToken(token)
    storeAccessKey(key)
    socket.addEventListener('message', ({ data }) => {
      widgetData.value = JSON.parse(data)
    })
  }
  // `listen` fails if another program uses the diary's port.
  listen().catch(() => socket.close())
  socket.addEventListener('close', ({ code }) => {
    const shown = widgetData.value
    if (shown?.hasLock) widgetData.value = { ...shown, ...lockedWidgetData }
    if (code === noAccessCode && !rejectAccessKey()) hasNoAccess.value = true
    else setTimeout(subscribeToWidgetData, reconnectDelay)
  })
}
