import { KVHelper } from '#app/bridge/kv_helper.ts'

const key = 'shown_image_paths'
const maxNames = 30

/**
 * File names of suggested photos that the user has added to an entry. The app suggests the newest photos of the device, and
 * each of them only once.
 */
export const LastImageHelper = {
  getShownImagePaths(): ReadonlySet<string> {
    const stored = KVHelper.get(key)
    return new Set(typeof stored === 'string' ? stored.split(',').filter(Boolean) : [])
  },

  /** Removes the oldest file names if there are too many. */
  addShownImagePaths(names: readonly string[]): void {
    const shown = new Set([...LastImageHelper.getShownImagePaths(), ...names.filter(Boolean)])
    void KVHelper.put(key, [...shown].slice(-maxNames).join(','))
  },
}
