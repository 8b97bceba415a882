import { clamp } from '#common/numbers/clamp.ts'

/** What the browser's sound thread knows, and the types of pages don't. */
declare const AudioWorkletProcessor: new () => { readonly port: MessagePort }
declare function registerProcessor(name: string, processor: unknown): void

/** A fifth of a second, in frames. */
const piece = 8820

/** Hands the microphone's sound over as 16-bit stereo, piece by piece. */
class Recorder extends AudioWorkletProcessor {
  #samples = new Int16Array(piece * 2)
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
