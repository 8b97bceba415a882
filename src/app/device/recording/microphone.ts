import { AppException } from '#common/errors/app_exception.ts'
import { sleep } from '#common/time/sleep.ts'
import workletAddress from './worklet.ts?worker&url'

const rate = 44_100

const patience = 5000

/** On a computer without any sound output Firefox never begins, and never says so. */
const inTime = (start: Promise<void>) =>
  Promise.race([
    start,
    sleep(patience).then(() => {
      throw new AppException('The sound doesn’t begin', 'errorNoDevice')
    }),
  ])

/** The device's microphone. It hands over its sound as 16-bit stereo, as long as it isn't paused. */
export class Microphone {
  readonly #stream: MediaStream
  readonly #context: AudioContext
  readonly #recorder: AudioWorkletNode

  private constructor(stream: MediaStream, context: AudioContext, recorder: AudioWorkletNode) {
    this.#stream = stream
    this.#context = context
    this.#recorder = recorder
  }

  /** `onBreak` hears that something else has taken the sound: a call, or a plug that was pulled. */
  static async open(onSound: (sound: ArrayBuffer) => void, onBreak: () => void): Promise<Microphone> {
    const processing = { autoGainControl: true, echoCancellation: true, noiseSuppression: true }
    const stream = await navigator.mediaDevices.getUserMedia({ audio: { ...processing, channelCount: 2 } })
    const context = new AudioContext({ sampleRate: rate })
    try {
      await context.audioWorklet.addModule(workletAddress)
      const recorder = new AudioWorkletNode(context, 'recorder', { numberOfOutputs: 0 })
      recorder.port.onmessage = ({ data }) => onSound(data)
      context.createMediaStreamSource(stream).connect(recorder)
      for (const track of stream.getTracks()) {
        track.addEventListener('mute', onBreak)
        track.addEventListener('ended', onBreak)
      }
      await inTime(context.resume())
      return new Microphone(stream, context, recorder)
    } catch (error) {
      for (const track of stream.getTracks()) track.stop()
      void context.close()
      throw error
    }
  }

  /** A plug was pulled, or the browser took it away: it would record silence. */
  get isGone(): boolean {
    return this.#stream.getTracks().some(({ readyState }) => readyState === 'ended')
  }

  pause(): Promise<void> {
    return this.#context.suspend()
  }

  resume(): Promise<void> {
    return this.#context.resume()
  }

  /** Hands over what it still holds. */
  async close(): Promise<void> {
    const last = new Promise((resolve) =>
      this.#recorder.port.addEventListener('message', resolve, { once: true }),
    )
    this.#recorder.port.postMessage('end')
    await last
    for (const track of this.#stream.getTracks()) track.stop()
    await this.#context.close()
  }
}
