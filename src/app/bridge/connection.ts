import { computed, signal } from '@preact/signals-core'
import { createBirpc } from 'birpc'
import { decodeMessage, encodeMessage, RemoteError } from '#common/calls/message.ts'
import { type CallTransport, createRemote } from '#common/calls/remote.ts'
import { noAccessCode, takenOverCode } from '#common/calls/web_socket_close_codes.ts'
import { CallsWhileLocked } from '#common/lock/calls_while_locked.ts'
import type { LockState } from '#common/lock/lock_state.ts'
import { allSchemaEntities } from '#common/tables/all_schema_entities.ts'
import { setClockOffset } from '#common/time/clock.ts'
import { aMinute } from '#common/time/durations.ts'
import type { Api, UnlockResult } from '#core/api.ts'
import { accessKey, authenticate, rejectAccessKey, storeAccessKey } from './access_key.ts'
import { emitCoreEvent, setCallTransport } from './core.ts'
import { AppHelper } from './device_facts.ts'
import { hasUnsavedSettings, replaceSettings } from './kv_helper.ts'
import { replaceLatestJobs } from './latest_jobs.ts'
import { isLocked, lockState, untilUnlocked } from './lock.ts'
import { setMediaToken } from './media_urls.ts'

/**
 * - lost: the core has ended or can't be reached. The page reconnects by itself.
 * - taken: another tab shows the diary now.
 * - noAccess: this browser has no valid key.
 * - closed: the user has closed the diary. Reloading the page opens it again.
 */
type ConnectionState = 'connecting' | 'open' | 'lost' | 'taken' | 'noAccess' | 'closed'

export const connectionState = signal<ConnectionState>('connecting')

/** Whether the core is connected and the diary is unlocked, so that media can be loaded. */
export const isCoreAvailable = computed(() => connectionState.value === 'open' && !isLocked.value)

/**
 * Whether this page is out of date: the core has a newer build, or another tab has taken the diary over. `main.tsx` reloads the
 * page as soon as the user isn't writing.
 */
export const needsReload = signal(false)

const shortestDelay = 250
const longestDelay = 2000

type Rpc = ReturnType<typeof createRpc>

let connection = newConnection()
let closeSocket = () => {}
let reconnectDelay = shortestDelay
let build: string | undefined
let diary: string | undefined
let sentTimeZone = ''
/**
 * Pass that the core has issued at the last unlock. The page sends it when it reconnects, so that the user doesn't have to
 * unlock the diary again.
 */
let pass: string | undefined
let wasOpen = false

/**
 * Number of `retryCall` calls in progress. Unsaved text or photos may depend on them, so while there are any, a page that
 * reconnects takes the diary from another tab.
 */
export const pendingRetries = { calls: 0 }

/** Creates the promise for which calls wait while there is no connection. Calls in progress when a connection breaks fail. */
function newConnection(): { promise: Promise<Rpc>; resolve: (rpc: Rpc) => void } {
  let resolve: (rpc: Rpc) => void = () => {}
  const promise = new Promise<Rpc>((settle) => {
    resolve = settle
  })
  return { promise, resolve }
}

function createRpc(socket: WebSocket) {
  return createBirpc<Record<string, (...args: unknown[]) => unknown>, object, false>(
    { event: emitCoreEvent },
    {
      proxify: false,
      timeout: -1,
      post: (message) => socket.send(message),
      on: (receive) => socket.addEventListener('message', ({ data }) => receive(data)),
      serialize: encodeMessage,
      deserialize: decodeMessage,
    },
  )
}

/**
 * Connects to the core, and reconnects whenever the connection is lost. Resolves when the page has its settings and can be
 * drawn. Rejects if the core can't provide them.
 */
export function connect(): Promise<void> {
  setCallTransport(sendCall)
  // Tells the core about a new time zone, because the user may travel while the diary is open.
  setInterval(() => {
    if (connectionState.value === 'open' && timeZoneHere() !== sentTimeZone)
      startSession(sendCall).catch(() => {})
  }, aMinute)
  window.addEventListener('beforeunload', (event) => {
    if (connectionState.value !== 'open' && hasUnsavedSettings()) event.preventDefault()
  })
  return new Promise((resolve, reject) => {
    firstConnection = { resolve, reject }
    open()
  })
}

/** Sends a call to the core. A call that a locked diary doesn't accept waits until it is unlocked. */
const sendCall: CallTransport = async (name, args) => {
  for (;;) {
    const rpc = await connection.promise
    if (isLocked.value && !CallsWhileLocked.isAccepted(name)) await untilUnlocked()
    else {
      try {
        return await rpc.$call(name, ...args)
      } catch (error) {
        if (!(error instanceof RemoteError && error.reason === 'errorLocked')) throw error
        // The core has refused the call without running it, so it can be sent again once the diary is unlocked.
        lockState.value = { ...lockState.value, isLocked: true }
        await untilUnlocked()
      }
    }
  }
}

/** Settles the promise of `connect`. The first connection may take several attempts. */
let firstConnection = { resolve: () => {}, reject: (_error: unknown) => {} }

/**
 * Opens a connection to the core. With `isReconnect`, the page doesn't take the diary from another tab, unless it still has
 * something to save.
 */
function open(isReconnect = false): void {
  const yieldsToOtherTab = isReconnect && pendingRetries.calls === 0 && !hasUnsavedSettings()
  const query = { ...(diary && { diary }), ...(yieldsToOtherTab && { returns: '' }) }
  const socket = new WebSocket(`ws://${location.host}/?${new URLSearchParams(query)}`)
  let startedRpc: Rpc | undefined
  const start = async () => {
    const { token, key } = await authenticate(socket, location.host, accessKey())
    setMediaToken(token)
    storeAccessKey(key)
    const rpc = createRpc(socket)
    startedRpc = rpc
    await startSession((name, args) => rpc.$call(name, ...args))
    return rpc
  }
  start().then(
    (rpc) => {
      reconnectDelay = shortestDelay
      connection.resolve(rpc)
      connectionState.value = 'open'
      firstConnection.resolve()
    },
    (error) => {
      // Without the result of `session.start` the page knows neither its clock nor its settings. The next connection tries
      // again.
      if (startedRpc && !(error instanceof ConnectionLost)) firstConnection.reject(error)
      socket.close()
    },
  )
  closeSocket = () => socket.close()
  socket.addEventListener('close', ({ code }) => {
    startedRpc?.$close(new ConnectionLost())
    if (connectionState.value === 'closed') return
    if (connectionState.value === 'open') connection = newConnection()
    if (code === takenOverCode) {
      connectionState.value = 'taken'
      needsReload.value = true
      return
    }
    // A page that has already shown its diary keeps trying to reconnect, even if another program uses the core's port
    // meanwhile.
    if (code === noAccessCode && !diary && !rejectAccessKey()) {
      connectionState.value = 'noAccess'
      return
    }
    connectionState.value = 'lost'
    setTimeout(open, reconnectDelay, true)
    reconnectDelay = Math.min(reconnectDelay * 2, longestDelay)
  })
}

/** Makes the first call of a connection. Must run before the waiting calls, because they need the right clock and settings. */
export async function startSession(call: CallTransport): Promise<void> {
  const timeZone = timeZoneHere()
  const { language } = navigator
  const start = await createRemote<Api>(call).session.start({ timeZone, language, ...(pass && { pass }) })
  pass = start.pass ?? undefined
  sentTimeZone = timeZone
  diary = start.diary
  build ??= start.build
  if (build !== start.build) needsReload.value = true
  setClockOffset(start.clockOffset)
  AppHelper.setFacts(start.facts)
  // While the diary is locked, the core sends only the settings that the lock screen needs. A page that was unlocked before has
  // all settings and keeps them.
  if (!start.lock.isLocked || !wasOpen) replaceSettings(start.settings)
  lockState.value = start.lock
  if (start.lock.isLocked) return
  wasOpen = true
  replaceLatestJobs(start.jobs)
  // Reports all data as changed, because another tab or a sync may have changed anything while the page was disconnected.
  emitCoreEvent('dataChanged', {
    tables: allSchemaEntities.map(({ sqlName }) => sqlName),
    diaries: null,
    leftDays: [],
  })
}

/**
 * Called when the core has accepted a passcode or a device key. If the page has missed events, it loads the current state
 * before it shows the diary.
 */
export async function handleUnlocked({ state, pass: newPass, isBehind }: UnlockResult): Promise<void> {
  if (newPass) pass = newPass
  if (isBehind) await startSession(sendCall)
  else lockState.value = state
}

/** Locks the page at once. The core locks the diary when the call reaches it. */
export function lockPage(): void {
  pass = undefined
  lockState.value = { ...lockState.value, isLocked: true }
  const updateState = (state: LockState) => {
    lockState.value = state
  }
  createRemote<Api>(sendCall)
    .lock.close()
    .then(updateState, () => {})
}

function timeZoneHere(): string {
  return Intl.DateTimeFormat().resolvedOptions().timeZone
}

/** Folder of the diary that this page shows. The same URL may have led to another diary before. */
export const diaryFolder = (): string => diary ?? ''

/** Resolves when the page is connected to the core, at once if it already is. */
export async function untilConnected(): Promise<void> {
  await connection.promise
}

/**
 * Calls `retry` once when the core is connected again or the diary is unlocked again. Returns a function that cancels this. It
 * also works if loading fails shortly before the page notices that the connection is lost.
 */
export function retryOnReconnect(retry: () => void): () => void {
  let wasAway = false
  const stop = isCoreAvailable.subscribe((isAvailable) => {
    if (!isAvailable) wasAway = true
    else if (wasAway) {
      stop()
      retry()
    }
  })
  return stop
}

/** Disconnects from the core for good, because a page can't close its own window. */
export function closeApplication(): void {
  connectionState.value = 'closed'
  closeSocket()
}

/** Shows the diary in this tab again. The other tab then says that the diary is open elsewhere. */
export function reclaimDiary(): void {
  connectionState.value = 'connecting'
  open()
}

/** The connection was lost during a call. The core may or may not have executed it. */
export class ConnectionLost extends Error {
  override readonly name = 'ConnectionLost'
  readonly reason = 'errorStopped'
  constructor() {
    super('The diary has stopped')
  }
}
