import { existsSync } from 'node:fs'
import { join } from 'node:path'
import { now } from '#common/time/clock.ts'
import { dayStamp } from '#common/time/day_stamp.ts'
import type { Millis } from '#common/time/millis.ts'
import { wallClock } from '#common/time/wall_clock.ts'
import type { ThisDevice } from '#core/device/this_device.ts'

/** Names new media files. */
export class NewFileNames {
  readonly #thisDevice: ThisDevice
  #counter = 0

  constructor(thisDevice: ThisDevice) {
    this.#thisDevice = thisDevice
  }

  /** `2024_3_5_Pixel7_1714000000003.jpg`, after the day of the photo or of its entry. The suffix brings its dot. */
  generateMediaFileName(time: Millis, suffix: string): string {
    const day = dayStamp(time)
    return this.#freeName('image', (device) => `${day}_${device}${now() + this.#counter}${suffix}`)
  }

  /** `Pixel7_2024_3_5_9_7_2_4.wav` */
  getFileName(): string {
    return this.#freeName('record', (device) => {
      const time = wallClock(now()).toISOString().slice(0, 19).split(/\D/).map(Number)
      return `${device}${[...time, this.#counter].join('_')}.wav`
    })
  }

  /**
   * The counter begins anew with each start, and a big import runs it far ahead of the clock. So a name can be
   * taken already, by a photo that must not be overwritten.
   */
  #freeName(folder: string, makeName: (device: string) => string): string {
    const { dataRoot, deviceModel } = this.#thisDevice
    // Nobody looks how the device is called until the person agrees to it.
    const device = deviceModel && `${deviceModel.replaceAll(' ', '')}_`
    for (;;) {
      this.#counter++
      const name = makeName(device)
      if (!existsSync(join(dataRoot, folder, name))) return name
    }
  }
}
