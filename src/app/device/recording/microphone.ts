import { AppException } from '#common/errors/error_with_reason.ts'
import { sleep } from '#common/time/sleep.ts'
import workletAddress from './worklet.ts?worker&url'

const rate = 44_100

const timeout = 5000

/** Longest wait in ms for the last audio when the microphone is closed. An unplugged microphone may not send any. */
const maxCloseTime = 1000

/**
 * Throws if the recording doesn't start in time. On a computer without any audio output, Firefox never starts it and doesn't
 * report an error.
 */
const withTimeout = (start: Promise<void>) =>
  Promise.race([
    start,
    sleep(timeout).then(() => {
      throw new AppException('The sound doesn’t begin', 'errorNoDevice')
    }),
  ])

/** The device's microphone. It sends 16-bit stereo audio while it isn't paused. */
export class Microphone {
  readonly #stream: MediaStream
  readonly #context: AudioContext
  readonly #recorder: AudioWorkletNode

  private constructor(stream: MediaStream, context: AudioContext, recorder: AudioWorkletNode) {
    this.#stream = stream
    this.#context = context
    this.#recorder = recorder
  }

  /** Opens the microphone. `onBreak` is called when something else takes it, such as a phone call, or when it is unplugged. */
  static async open(onSound: (audio: ArrayBuffer) => void, onBreak: () => void): Promise<Microphone> {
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
      await withTimeout(context.resume())
      return new Microphone(stream, context, recorder)
    } catch (error) {
      for (const track of stream.getTracks()) track.stop()
      void context.close()
      throw error
    }
  }

  /** Whether the microphone was unplugged or taken away by the browser. The recording would then only contain silence. */
  get isGone(): boolean {
    return this.#stream.getTracks().some(({ readyState }) => readyState === 'ended')
  }

  pause(): Promise<void> {
    return this.#context.suspend()
  }

  resume(): Promise<void> {
    return this.#context.resume()
  }

  /** Switches the microphone off, after it has sent the audio that is still in the buffer. */
  async close(): Promise<void> {
    const last = new Promise((resolve) =>
      this.#recorder.port.addEventListener('message', resolve, { once: true }),
    )
    this.#recorder.port.postMessage('end')
    await Promise.race([last, sleep(maxCloseTime)])
    for (const track of this.#stream.getTracks()) track.stop()
    void this.#context.close()
  }
}
