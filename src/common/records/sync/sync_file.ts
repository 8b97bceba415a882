/** A file where the diary is kept in step: a snapshot of a diary's database, or a picture, video or recording. */
export interface SyncFile {
  /** By what the place finds it: a path, or an id. */
  readonly path: string
  readonly name: string
  readonly size: number
  /** 0 where the place doesn't tell. */
  readonly createTime: number
  /** By what Baidu Netdisk finds it for a download. */
  readonly fileId?: number
}

/**
 * Snapshots say in their names which device made them and when, by the clock on its wall:
 * CalvorinDiary_3.2.0-8b7e3a_Pixel8_20240102030405_db.zip. Very old ones look like CalvorinDiary_Pixel8_20240102030405.json.
 */
export const SyncFile = {
  /** By this a device nearby is asked for its diary, which it packs only then. */
  localSendDatabaseFile: { path: 'database.zip', name: 'database.zip', size: -1, createTime: 0 },

  deviceName({ name }: SyncFile): string {
    const parts = name.split('_')
    if (name.endsWith('json')) return parts[1] ?? ''
    return /(zip|sqlite)$/.test(name) ? parts.slice(2, -2).join('_') : ''
  },

  /** As the number 20240102030405; 0 when there is none. */
  calvorinTime({ name }: SyncFile): number {
    return Number(/_(\d{14})(?:_[^_]*(?:zip|sqlite)|\.json)$/.exec(name)?.[1] ?? 0)
  },
}
