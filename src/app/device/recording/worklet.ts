import { clamp } from '#common/numbers/clamp.ts'

/** Globals of the browser's audio thread, which the types for pages don't contain. */
declare const AudioWorkletProcessor: new () => { readonly port: MessagePort }
declare function registerProcessor(name: string, processor: unknown): void

/** Number of audio frames in each message to the page. They last a fifth of a second. */
const chunkFrames = 8820

/** Sends the microphone's audio as 16-bit stereo, in chunks. */
class Recorder extends AudioWorkletProcessor {
  #samples = new Int16Array(chunkFrames * 2)
  #length = 0

  constructor() {
    super()
    this.port.onmessage = () => this.#send()
  }

  process([microphone = []]: Float32Array[][]): boolean {
    const [left, right = left] = microphone
    if (!left || !right) return true
    for (let frame = 0; frame < left.length; frame++) {
      this.#samples[this.#length++] = toInteger(left[frame])
      this.#samples[this.#length++] = toInteger(right[frame])
      if (this.#length === this.#samples.length) this.#send()
    }
    return true
  }

  #send(): void {
    const { buffer } = this.#samples.slice(0, this.#length)
    this.#length = 0
    this.port.postMessage(buffer, [buffer])
  }
}

const toInteger = (sample = 0) => clamp(sample, -1, 1) * 32_767

registerProcessor('recorder', Recorder)
