/** A file at a sync service: a snapshot of a diary's database, or an image, video or other media file. */
export interface SyncFile {
  /** Path or id by which the sync service finds the file. */
  readonly path: string
  readonly name: string
  readonly size: number
  /** Time at which the file was created, or 0 if the sync service doesn't return it. */
  readonly createTime: number
  /** Id that Baidu Netdisk needs for a download. */
  readonly fileId?: number
}

/**
 * Reads the names of database snapshots. They contain the name of the device that made the snapshot, and its local time:
 * CalvorinDiary_3.2.0-8b7e3a_Pixel8_20240102030405_db.zip. Very old ones look like CalvorinDiary_Pixel8_20240102030405.json.
 */
export const SyncFile = {
  /**
   * File by which a device in the local network is asked for its database. The device only packs the database when it gets this
   * request.
   */
  localSendDatabaseFile: { path: 'database.zip', name: 'database.zip', size: -1, createTime: 0 },

  deviceName({ name }: SyncFile): string {
    const parts = name.split('_')
    if (name.endsWith('json')) return parts[1] ?? ''
    return /(zip|sqlite)$/.test(name) ? parts.slice(2, -2).join('_') : ''
  },

  /** Returns the local time in a snapshot's name as a number such as 20240102030405, or 0 if the name contains none. */
  calvorinTime({ name }: SyncFile): number {
    return Number(/_(\d{14})(?:_[^_]*(?:zip|sqlite)|\.json)$/.exec(name)?.[1] ?? 0)
  },
}
