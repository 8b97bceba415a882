import { randomBytes } from 'node:crypto'
import { boolean, integer, nested, oneOf, text } from '#common/records/field.ts'
import { isJsonObject } from '#common/records/json_members.ts'
import type { NetworkDevice } from '#common/records/nearby/local_network_status.ts'
import { record } from '#common/records/record.ts'
import { graphemesOf } from '#common/text/graphemes_of.ts'

/** Port on which each device receives HTTP requests from others in the network. */
export const httpPort = 45999

const version = '2.1'
const deviceTypes = ['mobile', 'desktop', 'web', 'headless', 'server'] as const
const deviceInfo = { deviceModel: 'Android Device', deviceType: 'mobile' } as const

/**
 * Maximum number of characters of a device name. Otherwise a stranger in the network could fill the page with a very long name.
 */
const maxNameLength = 50
export const truncateName = (alias: string): string => graphemesOf(alias).slice(0, maxNameLength).join('')

/**
 * Maximum length of a device's random id (fingerprint) in characters. This app's ids have 32. The core sends those of all
 * devices to the page with each change.
 */
const maxFingerprintLength = 100

/** What this device tells all others in the network about itself. */
export interface Self {
  readonly alias: string
  readonly fingerprint: string
}

const DeviceInfo = record('DeviceInfo', {
  deviceModel: text().nullable(),
  deviceType: oneOf(deviceTypes),
})

/** How a device describes itself in a pairing request. */
export const SimpleDevice = record('SimpleDevice', {
  /** Address that the device claims to have. It is never used, because a device can claim any address. */
  ip: text(),
  port: integer().default(httpPort),
  alias: text(),
  fingerprint: text(),
  version: text().default(version),
  deviceInfo: nested(DeviceInfo),
  https: boolean().default(false),
  download: boolean().default(false),
  lastSeen: text(),
})

/** Fields that all three messages have in common by which a device introduces itself: broadcast, request and response. */
const Introduction = record('Introduction', {
  alias: text(),
  fingerprint: text(),
  port: integer().default(httpPort),
  version: text().default('1.0'),
  deviceModel: text().nullable(),
  deviceType: text().nullable(),
  protocol: text().nullable(),
  download: boolean().default(false),
})

export const DiscoveryProtocol = {
  /** Returns a random id for this device. Other devices recognize it by this id until the core ends. */
  generateFingerprint: (): string => randomBytes(32).toString('base64url').slice(0, 32),

  createInfoResponse: ({ alias, fingerprint }: Self) => ({
    alias,
    version,
    ...deviceInfo,
    fingerprint,
    download: false,
  }),

  createRegisterRequest: ({ alias, fingerprint }: Self) => ({
    alias,
    version,
    ...deviceInfo,
    fingerprint,
    port: httpPort,
    protocol: 'http',
    download: false,
  }),

  /**
   * Returns a broadcast message that introduces this device to all others in the network. If `announce` is true, they reply, so
   * that this device knows them, too.
   */
  createAnnouncement: (self: Self, announce: boolean) => ({
    ...DiscoveryProtocol.createRegisterRequest(self),
    announce,
  }),

  /**
   * Returns the device that has sent a message, or undefined if the message is no introduction. `ip` must be the sender's real
   * address and not one from the message.
   */
  parseDiscoveryMessage(json: unknown, ip: string): NetworkDevice | undefined {
    if (!isJsonObject(json)) return
    try {
      const { alias, port, fingerprint: deviceId } = Introduction.fromJson(json)
      if (deviceId.length > maxFingerprintLength) return
      return { name: truncateName(alias), ip, port, deviceId }
    } catch {
      // The message is invalid: any program in the network can send anything.
      return
    }
  },

  describe: ({ alias, fingerprint }: Self, ip: string, lastSeen: string) =>
    SimpleDevice.of({ ip, alias, fingerprint, deviceInfo, lastSeen }),
}
