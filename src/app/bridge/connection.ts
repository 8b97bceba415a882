import { computed, signal } from '@preact/signals-core'
import { createBirpc } from 'birpc'
import { noAccessCode, takenOverCode } from '#common/calls/close_codes.ts'
import { decodeMessage, encodeMessage, RemoteError } from '#common/calls/message.ts'
import { type CallTransport, remote } from '#common/calls/remote.ts'
import { CallsWhileLocked } from '#common/lock/calls_while_locked.ts'
import type { LockState } from '#common/lock/lock_state.ts'
import { allSchemaEntities } from '#common/tables/all_schema_entities.ts'
import { setClockOffset } from '#common/time/clock.ts'
import { aMinute } from '#common/time/durations.ts'
import type { Api, Opened } from '#core/api.ts'
import { AppHelper } from './app_helper.ts'
import { emitCoreEvent, setCallTransport } from './core.ts'
import { authenticate, diaryKey, dropDiaryKey, keepDiaryKey } from './diary_key.ts'
import { adoptJobs } from './jobs.ts'
import { adoptSettings, hasUnsavedSettings } from './kv_helper.ts'
import { isLocked, lockState, untilUnlocked } from './lock.ts'
import { adoptMediaToken } from './media.ts'

/**
 * lost: the core has ended, the page tries again by itself. taken: another tab shows the diary now. locked: this
 * browser has no key. closed: the person has closed the diary, and the next page opens it.
 */
export type ConnectionState = 'connecting' | 'open' | 'lost' | 'taken' | 'locked' | 'closed'

export const connectionState = signal<ConnectionState>('connecting')

/** There is a core, and its diary is open: pictures come. */
export const isAnswered = computed(() => connectionState.value === 'open' && !isLocked.value)

/**
 * The core has been built anew since this page was loaded, or another tab had the diary. The page renews itself when
 * nobody is writing.
 */
export const needsReload = signal(false)

const firstPause = 250
const longestPause = 2000

type Line = ReturnType<typeof openLine>

let line = newLine()
let hangUp = () => {}
let pause = firstPause
let build: string | undefined
let diary: string | undefined
let toldTimeZone = ''
/** Says to the core that this page was let in, when it comes back after its line has broken. */
let pass: string | undefined
let wasOpen = false

/** How many calls are said again until they are answered: somebody's words or photos hang on them. */
export const pendingRetries = { calls: 0 }

/** Calls made while there is no line wait for the next one; those under way when it breaks fail. */
function newLine(): { promise: Promise<Line>; resolve: (line: Line) => void } {
  let resolve: (line: Line) => void = () => {}
  const promise = new Promise<Line>((settle) => {
    resolve = settle
  })
  return { promise, resolve }
}

function openLine(socket: WebSocket) {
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

/** Connects and goes on connecting; answers when the page knows its settings and can be drawn, or why it can't. */
export function connect(): Promise<void> {
  setCallTransport(carry)
  // A computer that travels takes the open diary into another time zone.
  setInterval(() => {
    if (connectionState.value === 'open' && timeZoneHere() !== toldTimeZone)
      startSession(carry).catch(() => {})
  }, aMinute)
  window.addEventListener('beforeunload', (event) => {
    if (connectionState.value !== 'open' && hasUnsavedSettings()) event.preventDefault()
  })
  return new Promise((ready, refused) => {
    first = { ready, refused }
    open()
  })
}

/** Whatever a locked diary doesn't take waits here until it is open. */
const carry: CallTransport = async (name, args) => {
  for (;;) {
    const open = await line.promise
    if (isLocked.value && !CallsWhileLocked.isTaken(name)) await untilUnlocked()
    else {
      try {
        return await open.$call(name, ...args)
      } catch (error) {
        if (!(error instanceof RemoteError && error.reason === 'errorLocked')) throw error
        // It was not carried out. This page has been away, and the core asks for the code again.
        lockState.value = { ...lockState.value, isLocked: true }
        await untilUnlocked()
      }
    }
  }
}

/** What the very first connection is waited for; it may take several attempts. */
let first = { ready: () => {}, refused: (_error: unknown) => {} }

/** A page that `returns` by itself takes the diary from no other one, unless it has something to tell. */
function open(returns = false): void {
  const isPatient = returns && pendingRetries.calls === 0 && !hasUnsavedSettings()
  const about = { ...(diary && { diary }), ...(isPatient && { returns: '' }) }
  const socket = new WebSocket(`ws://${location.host}/?${new URLSearchParams(about)}`)
  let opened: Line | undefined
  const start = async () => {
    const { token, key } = await authenticate(socket, location.host, diaryKey())
    adoptMediaToken(token)
    keepDiaryKey(key)
    const line = openLine(socket)
    opened = line
    await startSession((name, args) => line.$call(name, ...args))
    return line
  }
  start().then(
    (opened) => {
      pause = firstPause
      line.resolve(opened)
      connectionState.value = 'open'
      first.ready()
    },
    (error) => {
      // Without its start a page knows neither its clock nor its settings; the next connection tries again.
      if (opened && !(error instanceof ConnectionLost)) first.refused(error)
      socket.close()
    },
  )
  hangUp = () => socket.close()
  socket.addEventListener('close', ({ code }) => {
    opened?.$close(new ConnectionLost())
    if (connectionState.value === 'closed') return
    if (connectionState.value === 'open') line = newLine()
    if (code === takenOverCode) {
      connectionState.value = 'taken'
      needsReload.value = true
      return
    }
    // A page that has shown its diary waits for it, whatever else has the port meanwhile.
    if (code === noAccessCode && !diary && !dropDiaryKey()) {
      connectionState.value = 'locked'
      return
    }
    connectionState.value = 'lost'
    setTimeout(open, pause, true)
    pause = Math.min(pause * 2, longestPause)
  })
}

/** The first calls of a connection, before any that waited: those then find the right clock and settings. */
export async function startSession(call: CallTransport): Promise<void> {
  const timeZone = timeZoneHere()
  const { language } = navigator
  const start = await remote<Api>(call).session.start({ timeZone, language, ...(pass && { pass }) })
  pass = start.pass ?? undefined
  toldTimeZone = timeZone
  diary = start.diary
  build ??= start.build
  if (build !== start.build) needsReload.value = true
  setClockOffset(start.clockOffset)
  AppHelper.adoptFacts(start.facts)
  // From a locked diary come only the settings for the lock. A page that was open has them all, and keeps them.
  if (!start.lock.isLocked || !wasOpen) adoptSettings(start.settings)
  lockState.value = start.lock
  if (start.lock.isLocked) return
  wasOpen = true
  adoptJobs(start.jobs)
  // While the page was away, another tab or a sync may have written anything.
  emitCoreEvent('dataChanged', {
    tables: allSchemaEntities.map(({ sqlName }) => sqlName),
    diaries: null,
    leftDays: [],
  })
}

/** The core has checked a code or a key. What it couldn't say meanwhile comes before the page opens. */
export async function handleUnlocked({ state, pass: given, isBehind }: Opened): Promise<void> {
  if (given) pass = given
  if (isBehind) await startSession(carry)
  else lockState.value = state
}

/** Locks the page at once, and the core as soon as it hears of it. */
export function lockPage(): void {
  pass = undefined
  lockState.value = { ...lockState.value, isLocked: true }
  const hear = (state: LockState) => {
    lockState.value = state
  }
  remote<Api>(carry)
    .lock.close()
    .then(hear, () => {})
}

function timeZoneHere(): string {
  return Intl.DateTimeFormat().resolvedOptions().timeZone
}

/** Where the diary lies that this page shows: another one may have had its address before. */
export const diaryFolder = (): string => diary ?? ''

/** Waits for a core that has ended, and for nothing when it is there. */
export async function untilConnected(): Promise<void> {
  await line.promise
}

/**
 * Goes on with what can't be fetched now when a core is back, or its diary open again. It may fail a moment before the page
 * hears that there is none.
 */
export function retryOnReconnect(goOn: () => void): () => void {
  let wasAway = false
  const stop = isAnswered.subscribe((isThere) => {
    if (!isThere) wasAway = true
    else if (wasAway) {
      stop()
      goOn()
    }
  })
  return stop
}

/** A page can't close its window, but it can end all that it does. */
export function closeApplication(): void {
  connectionState.value = 'closed'
  hangUp()
}

/** Shows the diary in this tab again; the other one then says that it was taken. */
export function reclaimDiary(): void {
  connectionState.value = 'connecting'
  open()
}

/** The core ended while a call was under way: whether it was carried out is not known. */
export class ConnectionLost extends Error {
  override readonly name = 'ConnectionLost'
  readonly reason = 'errorStopped'
  constructor() {
    super('The diary has stopped')
  }
}
