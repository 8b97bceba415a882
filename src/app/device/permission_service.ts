/**
 * Permissions that a feature may need. The app only gets files and photos that the user chooses, for which browsers need no
 * permission.
 */
export type Permission = 'location' | 'camera' | 'microphone' | 'files'

/** Permissions that were granted to this page. Firefox doesn't remember them, so the app would explain and ask each time. */
const granted = new Set<Permission>()

/** Checks and requests the permissions of the browser. */
export const PermissionService = {
  async isGranted(permission: Permission): Promise<boolean> {
    if (permission === 'files' || granted.has(permission)) return true
    const name = permission === 'location' ? 'geolocation' : permission
    try {
      return (await navigator.permissions.query({ name })).state === 'granted'
    } catch {
      // Some browsers can't tell whether a permission is granted. Then only the request itself shows it.
      return false
    }
  },

  /** Requests a permission. The browser asks the user, unless they have answered before. */
  async request(permission: Permission): Promise<boolean> {
    const isGranted = await requests[permission]()
    if (isGranted) granted.add(permission)
    return isGranted
  },
}

async function requestLocation(): Promise<boolean> {
  const permission = await navigator.permissions.query({ name: 'geolocation' })
  return new Promise((resolve) => {
    // The browser asks for the permission when the search for the position begins. Resolves at the user's answer, because the
    // search may take much longer.
    permission.addEventListener('change', () => resolve(permission.state === 'granted'), { once: true })
    navigator.geolocation.getCurrentPosition(
      () => resolve(true),
      (error) => resolve(error.code !== error.PERMISSION_DENIED),
    )
  })
}

async function requestMedia(constraints: MediaStreamConstraints): Promise<boolean> {
  try {
    const stream = await navigator.mediaDevices.getUserMedia(constraints)
    for (const track of stream.getTracks()) track.stop()
    return true
  } catch (error) {
    // A missing or busy camera or microphone isn't a refusal. The next attempt to open it reports the problem.
    return (error as DOMException).name !== 'NotAllowedError'
  }
}

const requests = {
  location: requestLocation,
  camera: () => requestMedia({ video: true }),
  microphone: () => requestMedia({ audio: true }),
  files: async () => true,
}
