import { existsSync } from 'node:fs'
import { join } from 'node:path'
import { now } from '#common/time/clock.ts'
import { fileNameDate } from '#common/time/file_name_date.ts'
import type { Instant } from '#common/time/instant.ts'
import { toWallClock } from '#common/time/wall_clock.ts'
import type { ThisDeviceFacts } from '#core/device/this_device_facts.ts'
import type { DataFolders } from './data_folders.ts'

/** Creates unique names for new media files. */
export class NewFileNames {
  readonly #thisDevice: ThisDeviceFacts
  readonly #folders: DataFolders
  #counter = 0

  constructor(thisDevice: ThisDeviceFacts, folders: DataFolders) {
    this.#thisDevice = thisDevice
    this.#folders = folders
  }

  /**
   * Returns a name such as `2024_3_5_Pixel7_1714000000003.jpg`. The date is that of the photo or its entry. `suffix` includes
   * the dot.
   */
  generateMediaFileName(time: Instant, suffix: string): string {
    const day = fileNameDate(time)
    return this.#freeName('image', (device) => `${day}_${device}${now() + this.#counter}${suffix}`)
  }

  /** Returns a name for a new recording, such as `Pixel7_2024_3_5_9_7_2_4.wav`. */
  getFileName(): string {
    return this.#freeName('record', (device) => {
      const time = toWallClock(now()).toISOString().slice(0, 19).split(/\D/).map(Number)
      return `${device}${[...time, this.#counter].join('_')}.wav`
    })
  }

  /**
   * Returns the next free file name. Names contain a counter, which starts again with each start of the app and can get far
   * ahead of the clock during a large import. So a later name may already belong to a photo, which must not be overwritten.
   */
  #freeName(folder: string, makeName: (device: string) => string): string {
    const { dataRoot } = this.#folders
    const { deviceModel } = this.#thisDevice
    // The device name is empty until the user has agreed to the privacy notice.
    const device = deviceModel && `${deviceModel.replaceAll(' ', '')}_`
    for (;;) {
      this.#counter++
      const name = makeName(device)
      if (!existsSync(join(dataRoot, folder, name))) return name
    }
  }
}
