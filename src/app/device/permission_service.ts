/** What a feature may need. Files and photos reach the diary only when they are chosen, and that needs no leave. */
export type Permission = 'location' | 'camera' | 'microphone' | 'files'

/** What this page was granted. Firefox forgets that it has asked, and would be told to ask again each time. */
const granted = new Set<Permission>()

/** The browser's own permissions. */
export const PermissionService = {
  async isHeld(permission: Permission): Promise<boolean> {
    if (permission === 'files' || granted.has(permission)) return true
    const name = permission === 'location' ? 'geolocation' : permission
    try {
      return (await navigator.permissions.query({ name })).state === 'granted'
    } catch {
      // Not every browser tells about all of them; then only the request itself can.
      return false
    }
  },

  /** The browser asks the person, unless they have answered before. */
  async request(permission: Permission): Promise<boolean> {
    const isGranted = await requests[permission]()
    if (isGranted) granted.add(permission)
    return isGranted
  },
}

async function requestLocation(): Promise<boolean> {
  const permission = await navigator.permissions.query({ name: 'geolocation' })
  return new Promise((resolve) => {
    // The question comes with the search for a place, and that may go on long after the person has answered.
    permission.addEventListener('change', () => resolve(permission.state === 'granted'), { once: true })
    navigator.geolocation.getCurrentPosition(
      () => resolve(true),
      (error) => resolve(error.code !== error.PERMISSION_DENIED),
    )
  })
}

async function requestMedia(wanted: MediaStreamConstraints): Promise<boolean> {
  try {
    const stream = await navigator.mediaDevices.getUserMedia(wanted)
    for (const track of stream.getTracks()) track.stop()
    return true
  } catch (error) {
    // A missing or busy camera is no refusal: whoever opens it next says what is wrong.
    return (error as DOMException).name !== 'NotAllowedError'
  }
}

const requests = {
  location: requestLocation,
  camera: () => requestMedia({ video: true }),
  microphone: () => requestMedia({ audio: true }),
  files: async () => true,
}
