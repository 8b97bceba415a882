import { createBirpc } from 'birpc'
import type { WebSocket } from 'ws'
import { decodeMessage, encodeMessage } from '#common/calls/message.ts'
import { executeCall } from '#common/calls/remote.ts'
import { takenOverCode } from '#common/calls/web_socket_close_codes.ts'
import { AppException } from '#common/errors/error_with_reason.ts'
import { CallsWhileLocked } from '#common/lock/calls_while_locked.ts'
import type { Api, CoreEvents } from '#core/api.ts'
import type { DiaryLock } from '#core/lock/diary_lock.ts'

type Report = (error: Error, call: string) => void

/**
 * WebSocket connection between the core and the page that shows the diary. Only one page can be connected. A newly opened page
 * replaces the previous one. A page that only reconnects leaves the diary to a page that was opened meanwhile, unless it still
 * has something to save.
 */
export class PageConnection {
  readonly #api: Api
  readonly #lock: DiaryLock
  readonly #report: Report
  #socket: WebSocket | undefined
  #sendEvent: ((event: string, value: unknown) => void) | undefined

  constructor(api: Api, lock: DiaryLock, report: Report) {
    this.#api = api
    this.#lock = lock
    this.#report = report
  }

  accept(socket: WebSocket, yieldsToOtherPage = false): void {
    if (yieldsToOtherPage && this.#socket?.readyState === socket.OPEN) {
      socket.close(takenOverCode)
      return
    }
    this.#socket?.close(takenOverCode)
    const rpc = createBirpc<{ event(name: string, value: unknown): void }, object, false>(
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
            this.#call(socket, name, args),
        onFunctionError: (error, name) => this.#report(error, name),
        onGeneralError: (error, name = '') => {
          this.#report(error, name)
          return true
        },
      },
    )
    this.#socket = socket
    this.#lock.disconnectPage()
    this.#sendEvent = (event, value) => void rpc.$callEvent('event', event, value)
    socket.on('error', (error) => this.#report(error, 'WebSocket of the page'))
    socket.on('close', () => {
      rpc.$close()
      if (this.#socket !== socket) return
      this.#socket = undefined
      this.#sendEvent = undefined
      this.#lock.disconnectPage()
    })
  }

  /**
   * Closes the connection to the page when the core ends. From then on the page keeps new calls for the next core, so they
   * don't fail.
   */
  close(): void {
    this.#socket?.terminate()
  }

  /** Calls a function of the API for the page. If the diary gets locked meanwhile, the result is sent after it was unlocked. */
  async #call(socket: WebSocket, name: string, args: readonly unknown[]): Promise<unknown> {
    const lock = this.#lock
    // A page that was replaced can still send calls for a while. It must not use the diary that the new page has unlocked.
    if (this.#socket !== socket && lock.isSet) {
      throw new AppException('Another page has replaced this one', 'errorLocked')
    }
    if (CallsWhileLocked.isAnswered(name)) return executeCall(this.#api, name, args)
    if (lock.isLocked && !(lock.acceptsPendingSave && CallsWhileLocked.isAccepted(name))) {
      throw new AppException('The diary is locked', 'errorLocked')
    }
    try {
      return await executeCall(this.#api, name, args)
    } finally {
      await lock.untilUnlocked()
    }
  }

  /** Sends an event to the page. Without a page, or while the diary is locked, the event is dropped. */
  sendEvent<Name extends keyof CoreEvents>(event: Name, value: CoreEvents[Name]): void {
    if (this.#lock.isLocked) this.#lock.noteMissedEvent()
    else this.#sendEvent?.(event, value)
  }
}
