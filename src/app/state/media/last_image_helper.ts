import { KVHelper } from '#app/bridge/kv_helper.ts'

const key = 'shown_image_paths'
const most = 30

/** The file names of photos that were taken over from the newest ones of the device: those are offered once. */
export const LastImageHelper = {
  getShownImagePaths(): ReadonlySet<string> {
    const stored = KVHelper.get(key)
    return new Set(typeof stored === 'string' ? stored.split(',').filter(Boolean) : [])
  },

  /** The oldest are forgotten first. */
  addShownImagePaths(names: readonly string[]): void {
    const shown = new Set([...LastImageHelper.getShownImagePaths(), ...names.filter(Boolean)])
    void KVHelper.put(key, [...shown].slice(-most).join(','))
  },
}
