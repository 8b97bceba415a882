import { type ReadonlySignal, signal } from '@preact/signals-core'
import { core } from '#app/bridge/core.ts'
import { BugHelper } from '#app/bridge/report_errors_to_core.ts'
import { retryCall } from '#app/bridge/retry_call.ts'
import { keepScreenOn } from '#app/device/keep_screen_on.ts'
import { PermissionHelper } from '#app/device/permission_helper.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { localizedErrorText } from '#common/errors/localized_error_text.ts'
import type { RecordInfo } from '#common/records/media/recording_state.ts'
import { S } from '#common/texts/s.ts'
import { AudioUploader } from './audio_uploader.ts'
import { Microphone } from './microphone.ts'

const second = 1000

/** Recordings that have ended but whose files aren't complete yet, by path. */
const unfinished = new Map<string, Promise<void>>()

/** Resolves when the file of a recording is complete, however long the core can't be reached. */
export const untilRecordingSaved = async (path: string): Promise<void> => unfinished.get(path)

/**
 * One audio recording. Its audio is saved all the time, so a recording of an hour takes no more memory than one of a minute.
 */
export class Recording {
  readonly #info = signal<RecordInfo>({ path: '', duration: 0, state: 'none' })
  #microphone: Microphone | undefined
  #uploader: AudioUploader | undefined
  #timer: ReturnType<typeof setInterval> | undefined
  #allowSleep = () => {}
  #work: Promise<void> | undefined

  get info(): ReadonlySignal<RecordInfo> {
    return this.#info
  }

  start(): Promise<void> {
    return this.#runOnce(async () => {
      if (!(await PermissionHelper.checkRecordPermission())) return
      // The microphone is already open if the core couldn't create the file at the last attempt.
      this.#microphone ??= await this.#openMicrophone()
      const path = await core.recordings.begin()
      this.#uploader = new AudioUploader(path, (error) => this.#fail(error))
      this.#allowSleep = keepScreenOn()
      this.#set({ path, state: 'recording' })
      this.#startTimer()
    })
  }

  pause(): Promise<void> {
    return this.#runOnce(async () => {
      if (this.#info.value.state !== 'recording') return
      await this.#microphone?.pause()
      this.#stopTimer()
      this.#set({ state: 'paused' })
    })
  }

  resume(): Promise<void> {
    return this.#runOnce(async () => {
      if (this.#microphone?.isGone) {
        void this.#microphone.close()
        this.#microphone = undefined
      }
      this.#microphone ??= await this.#openMicrophone()
      await this.#microphone.resume()
      this.#set({ state: 'recording' })
      this.#startTimer()
    })
  }

  /** Ends the recording at once. `untilRecordingSaved` resolves when its file is complete. */
  async stop(): Promise<RecordInfo> {
    // The user may leave the page while the browser still asks for the microphone. Waits for the answer, so that the microphone
    // is closed and nothing is recorded.
    if (this.#info.value.state === 'none') await this.#work
    const [microphone, uploader] = [this.#microphone, this.#uploader]
    this.#microphone = undefined
    this.#stopTimer()
    this.#allowSleep()
    const { path } = this.#info.value
    await microphone?.close()
    if (!uploader || this.#info.value.state === 'completed') return this.#info.value
    this.#set({ state: 'completed' })
    const end = async () => {
      await uploader.done()
      await retryCall(() => core.recordings.end())
      unfinished.delete(path)
    }
    unfinished.set(path, end())
    return this.#info.value
  }

  #openMicrophone(): Promise<Microphone> {
    return Microphone.open(
      (audio) => this.#uploader?.write(audio),
      () => void this.pause(),
    )
  }

  #set(change: Partial<RecordInfo>): void {
    this.#info.value = { ...this.#info.value, ...change }
  }

  #startTimer(): void {
    this.#stopTimer()
    this.#timer = setInterval(() => this.#set({ duration: this.#info.value.duration + 1 }), second)
  }

  #stopTimer(): void {
    clearInterval(this.#timer)
  }

  #fail(error: unknown): void {
    ToastHelper.showToast(S.saveFailed(localizedErrorText(error)))
    void this.pause()
  }

  /** Ignores a second tap on a button while the first tap is still being handled. */
  #runOnce(work: () => Promise<void>): Promise<void> {
    this.#work ??= work()
      .catch((error) => {
        BugHelper.report(error)
        ToastHelper.showToast(localizedErrorText(error))
      })
      .finally(() => {
        this.#work = undefined
      })
    return this.#work
  }
}
