import workletAddress from './worklet.ts?worker&url'

const rate = 44_100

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
      await context.resume()
      return new Microphone(stream, context, recorder)
    } catch (error) {
      for (const track of stream.getTracks()) track.stop()
      void context.close()
      throw error
    }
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
