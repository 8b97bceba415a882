import { randomBytes } from 'node:crypto'
import { boolean, integer, nested, oneOf, text } from '#common/records/field.ts'
import { isJsonObject } from '#common/records/json_members.ts'
import type { NetworkDevice } from '#common/records/nearby/local_network_status.ts'
import { record } from '#common/records/record.ts'
import { graphemesOf } from '#common/text/graphemes_of.ts'

/** Where every device answers. */
export const httpPort = 45999

const version = '2.1'
const deviceTypes = ['mobile', 'desktop', 'web', 'headless', 'server'] as const
const deviceInfo = { deviceModel: 'Android Device', deviceType: 'mobile' } as const

/** In letters. Nobody calls a device by more, and a stranger in the network could fill the page with one name. */
const longestName = 50
export const shownName = (alias: string): string => graphemesOf(alias).slice(0, longestName).join('')

/** What a device says of itself to everybody around. */
export interface Self {
  readonly alias: string
  readonly fingerprint: string
}

const DeviceInfo = record('DeviceInfo', {
  deviceModel: text().nullable(),
  deviceType: oneOf(deviceTypes),
})

/** A device as it describes itself when it asks for a pairing. */
export const SimpleDevice = record('SimpleDevice', {
  /** Anybody can claim to have any: it is never used. */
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

/** Any of the three messages by which devices introduce themselves. */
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
  /** What devices know each other by, as long as their diaries run. */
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

  /** A device that is called by `announce` answers, so that both know each other. */
  createAnnouncement: (self: Self, announce: boolean) => ({
    ...DiscoveryProtocol.createRegisterRequest(self),
    announce,
  }),

  /** Nothing when it is no introduction. The address is that from which it came, and never what it says. */
  parseDiscoveryMessage(json: unknown, ip: string): NetworkDevice | undefined {
    if (!isJsonObject(json)) return
    try {
      const { alias, port, fingerprint: deviceId } = Introduction.fromJson(json)
      return { name: shownName(alias), ip, port, deviceId }
    } catch {
      // Anybody may be speaking, of anything.
      return
    }
  },

  describe: ({ alias, fingerprint }: Self, ip: string, lastSeen: string) =>
    SimpleDevice.of({ ip, alias, fingerprint, deviceInfo, lastSeen }),
}
