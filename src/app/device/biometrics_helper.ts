import { base64urlnopad } from '@scure/base'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { S } from '#common/texts/s.ts'
import type { Api } from '#core/api.ts'

type Lock = Api['lock']
type NewKeyQuestion = Awaited<ReturnType<Lock['askNewKey']>>
type KeyQuestion = Awaited<ReturnType<Lock['askKey']>>
type NewKey = Parameters<Lock['setKey']>[0]
type KeyAnswer = Parameters<Lock['openByKey']>[0]

/** How the device knows its owner, as the lock stores it. */
export const AppLock = { none: 0, face: 1, fingerprint: 2 } as const

/** The question whether it is the owner, as the device puts it: by face, finger or its own code. */
export const BiometricsHelper = {
  /** While it asks, the page may be out of sight. */
  isAsking: false,

  /** Browsers say whether the device can do it, and not how. */
  async lockType(): Promise<number> {
    const canCheck = await window.PublicKeyCredential?.isUserVerifyingPlatformAuthenticatorAvailable()
    if (!canCheck) return AppLock.none
    return /iPhone/.test(navigator.userAgent) ? AppLock.face : AppLock.fingerprint
  },

  /** Makes a key to the diary, which the device gives out to its owner only. Null when it doesn't; a toast has said why. */
  makeKey: (ask: () => Promise<NewKeyQuestion>): Promise<NewKey | null> =>
    asking(async () => {
      const { challenge, user, excludeCredentials: _, extensions: __, hints: ___, ...options } = await ask()
      const publicKey = {
        ...options,
        challenge: bytes(challenge),
        user: { ...user, id: bytes(user.id) },
      } as PublicKeyCredentialCreationOptions
      const made = (await navigator.credentials.create({ publicKey })) as PublicKeyCredential
      const response = made.response as AuthenticatorAttestationResponse
      return {
        ...idsOf(made),
        response: {
          clientDataJSON: text(response.clientDataJSON),
          attestationObject: text(response.attestationObject),
          transports: response.getTransports?.() as never,
        },
      }
    }),

  /** Lets the device answer with such a key. */
  answerByKey: (ask: () => Promise<KeyQuestion>): Promise<KeyAnswer | null> =>
    asking(async () => {
      const { challenge, allowCredentials = [], rpId = '', userVerification = 'required' } = await ask()
      const known = allowCredentials.map(({ id, transports }) => ({
        type: 'public-key' as const,
        id: bytes(id),
        ...(transports && { transports: transports as AuthenticatorTransport[] }),
      }))
      const publicKey = { challenge: bytes(challenge), allowCredentials: known, rpId, userVerification }
      const used = (await navigator.credentials.get({ publicKey })) as PublicKeyCredential
      const { clientDataJSON, authenticatorData, signature } = used.response as AuthenticatorAssertionResponse
      return {
        ...idsOf(used),
        response: {
          clientDataJSON: text(clientDataJSON),
          authenticatorData: text(authenticatorData),
          signature: text(signature),
        },
      }
    }),
}

const bytes = (text: string) => new Uint8Array(base64urlnopad.decode(text))
const text = (bytes: ArrayBuffer) => base64urlnopad.encode(new Uint8Array(bytes))

const idsOf = ({ id, rawId }: PublicKeyCredential) => ({
  id,
  rawId: text(rawId),
  type: 'public-key' as const,
  clientExtensionResults: {},
})

/** One question at a time: the core knows the latest one only. */
async function asking<Answer>(ask: () => Promise<Answer>): Promise<Answer | null> {
  if (BiometricsHelper.isAsking) return null
  BiometricsHelper.isAsking = true
  try {
    if ((await BiometricsHelper.lockType()) === AppLock.none) throw new DOMException('', 'NotSupportedError')
    return await ask()
  } catch (error) {
    if (!(error instanceof DOMException)) throw error
    const { name, message } = error
    if (['NotSupportedError', 'ConstraintError'].includes(name)) {
      ToastHelper.showToast(S.plzSetFingerprintOrFaceIdFirst)
    } else if (!['NotAllowedError', 'AbortError'].includes(name)) ToastHelper.showToast(message || S.error)
    // The others only say that the person, or the system, has closed the question.
    return null
  } finally {
    BiometricsHelper.isAsking = false
  }
}
