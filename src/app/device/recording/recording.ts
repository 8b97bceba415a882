import { type ReadonlySignal, signal } from '@preact/signals-core'
import { BugHelper } from '#app/bridge/bug_helper.ts'
import { core } from '#app/bridge/core.ts'
import { retryCall } from '#app/bridge/retry_call.ts'
import { keepAwake } from '#app/device/keep_awake.ts'
import { PermissionHelper } from '#app/device/permission_helper.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { errorText } from '#common/errors/error_text.ts'
import { RecordInfo } from '#common/records/media/record_info.ts'
import { S } from '#common/texts/s.ts'
import { sleep } from '#common/time/sleep.ts'
import { AudioUploader } from './audio_uploader.ts'
import { Microphone } from './microphone.ts'

const second = 1000
/** A microphone that has gone away hands nothing over any more. */
const untilSilent = 1000

/** Recordings that are over and whose last sound isn't in their files yet, by the paths of these. */
const unfinished = new Map<string, Promise<void>>()

/** Resolves when all that was said is in the file of a recording, however long the core is away. */
export const untilRecordingSaved = async (path: string): Promise<void> => unfinished.get(path)

/** One recording. What is said is on the disk a moment later, so an hour takes no more memory than a minute. */
export class Recording {
  readonly #info = signal(RecordInfo.of({}))
  #microphone: Microphone | undefined
  #writer: AudioUploader | undefined
  #ticks: ReturnType<typeof setInterval> | undefined
  #sleep = () => {}
  #work: Promise<void> | undefined

  get info(): ReadonlySignal<RecordInfo> {
    return this.#info
  }

  start(): Promise<void> {
    return this.#alone(async () => {
      if (!(await PermissionHelper.checkRecordPermission())) return
      // It is open already when the file couldn't be made at the last try.
      this.#microphone ??= await this.#listen()
      const path = await core.recordings.begin()
      this.#writer = new AudioUploader(path, (error) => this.#fail(error))
      this.#sleep = keepAwake()
      this.#set({ path, state: 'recording' })
      this.#count()
    })
  }

  pause(): Promise<void> {
    return this.#alone(async () => {
      if (this.#info.value.state !== 'recording') return
      await this.#microphone?.pause()
      this.#stopCounting()
      this.#set({ state: 'paused' })
    })
  }

  resume(): Promise<void> {
    return this.#alone(async () => {
      if (this.#microphone?.isGone) {
        void this.#microphone.close()
        this.#microphone = undefined
      }
      this.#microphone ??= await this.#listen()
      await this.#microphone.resume()
      this.#set({ state: 'recording' })
      this.#count()
    })
  }

  /** Ends it at once. `untilRecordingSaved` tells when its file has all of it. */
  async stop(): Promise<RecordInfo> {
    // Whoever leaves while the microphone is still being asked for isn't recorded.
    if (this.#info.value.state === 'none') await this.#work
    const [microphone, writer] = [this.#microphone, this.#writer]
    this.#microphone = undefined
    this.#stopCounting()
    this.#sleep()
    const { path } = this.#info.value
    await Promise.race([microphone?.close(), sleep(untilSilent)])
    if (!writer || this.#info.value.state === 'completed') return this.#info.value
    this.#set({ state: 'completed' })
    const end = async () => {
      await writer.done()
      await retryCall(() => core.recordings.end())
      unfinished.delete(path)
    }
    unfinished.set(path, end())
    return this.#info.value
  }

  #listen(): Promise<Microphone> {
    return Microphone.open(
      (sound) => this.#writer?.write(sound),
      () => void this.pause(),
    )
  }

  #set(change: Partial<RecordInfo>): void {
    this.#info.value = { ...this.#info.value, ...change }
  }

  #count(): void {
    this.#stopCounting()
    this.#ticks = setInterval(() => this.#set({ duration: this.#info.value.duration + 1 }), second)
  }

  #stopCounting(): void {
    clearInterval(this.#ticks)
  }

  #fail(error: unknown): void {
    ToastHelper.showToast(S.saveFailed(errorText(error)))
    void this.pause()
  }

  /** A second tap while the first one is at work means nothing. */
  #alone(work: () => Promise<void>): Promise<void> {
    this.#work ??= work()
      .catch((error) => {
        BugHelper.report(error)
        ToastHelper.showToast(errorText(error))
      })
      .finally(() => {
        this.#work = undefined
      })
    return this.#work
  }
}
