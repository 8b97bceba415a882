import { createBirpc } from 'birpc'
import type { WebSocket } from 'ws'
import { takenOverCode } from '#common/calls/close_codes.ts'
import { decodeMessage, encodeMessage } from '#common/calls/message.ts'
import { answerCall } from '#common/calls/remote.ts'
import { AppException } from '#common/errors/app_exception.ts'
import { CallsWhileLocked } from '#common/lock/calls_while_locked.ts'
import type { Api, CoreEvents } from '#core/api.ts'
import type { DiaryLock } from '#core/lock/diary_lock.ts'

type Report = (error: Error, call: string) => void

/**
 * The line between the core and the one page that shows the diary. A page that is opened later takes the line over; one
 * that only comes back, after the core was away, leaves it to a page that was opened meanwhile.
 */
export class PageConnection {
  readonly #api: Api
  readonly #lock: DiaryLock
  readonly #report: Report
  #socket: WebSocket | undefined
  #say: ((event: string, value: unknown) => void) | undefined

  constructor(api: Api, lock: DiaryLock, report: Report) {
    this.#api = api
    this.#lock = lock
    this.#report = report
  }

  accept(socket: WebSocket, onlyReturns = false): void {
    if (onlyReturns && this.#socket?.readyState === socket.OPEN) {
      socket.close(takenOverCode)
      return
    }
    this.#socket?.close(takenOverCode)
    const line = createBirpc<{ event(name: string, value: unknown): void }, object, false>(
      {},
      {
        proxify: false,
        timeout: -1,
        post: (message) => socket.send(message),
        on: (receive) => socket.on('message', (data) => receive(data.toString())),
        serialize: encodeMessage,
        deserialize: decodeMessage,
        resolver:
          (name) =>
          (...args: unknown[]) =>
            this.#answer(socket, name, args),
        onFunctionError: (error, name) => this.#report(error, name),
        onGeneralError: (error, name = '') => {
          this.#report(error, name)
          return true
        },
      },
    )
    this.#socket = socket
    this.#lock.leave()
    this.#say = (event, value) => void line.$callEvent('event', event, value)
    socket.on('error', (error) => this.#report(error, 'The line to the page'))
    socket.on('close', () => {
      line.$close()
      if (this.#socket !== socket) return
      this.#socket = undefined
      this.#say = undefined
      this.#lock.leave()
    })
  }

  /** The core ends. What the page says from now on it says again to the next one, and hears of no failure. */
  end(): void {
    this.#socket?.terminate()
  }

  /** What was asked for before the lock came down is answered when the diary is open again. */
  async #answer(socket: WebSocket, name: string, args: readonly unknown[]): Promise<unknown> {
    const lock = this.#lock
    // Whoever was told to leave can go on talking for a while, and must not use the diary that the next one has opened.
    if (this.#socket !== socket && lock.isSet) {
      throw new AppException('Another page has the diary', 'errorLocked')
    }
    if (CallsWhileLocked.isAnswered(name)) return answerCall(this.#api, name, args)
    if (lock.isLocked && !(lock.takesWriting && CallsWhileLocked.isTaken(name))) {
      throw new AppException('The diary is locked', 'errorLocked')
    }
    try {
      return await answerCall(this.#api, name, args)
    } finally {
      await lock.untilOpen()
    }
  }

  /** Events are news for whoever looks; with no page open there is nobody to tell. */
  say<Name extends keyof CoreEvents>(event: Name, value: CoreEvents[Name]): void {
    if (this.#lock.isLocked) this.#lock.missNews()
    else this.#say?.(event, value)
  }
}
