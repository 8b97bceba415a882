import { base64urlnopad } from '@scure/base'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { S } from '#common/texts/s.ts'
import type { Api } from '#core/api.ts'

type Lock = Api['lock']
type NewKeyQuestion = Awaited<ReturnType<Lock['askNewKey']>>
type KeyQuestion = Awaited<ReturnType<Lock['askKey']>>
type NewKey = Parameters<Lock['setKey']>[0]
type KeyAnswer = Parameters<Lock['openByKey']>[0]

/** How the device verifies its owner, as stored in the settings of the lock. */
export const AppLock = { none: 0, face: 1, fingerprint: 2 } as const

/** Lets the device verify its owner, by face, fingerprint or the device's own code. */
export const BiometricsHelper = {
  /**
   * Whether the device is verifying its owner right now. The page may be hidden meanwhile, which must not lock the diary at
   * once.
   */
  isAsking: false,

  /** Returns how the device verifies its owner. Browsers only say whether it can, so the method is guessed from the system. */
  async lockType(): Promise<number> {
    const canCheck = await window.PublicKeyCredential?.isUserVerifyingPlatformAuthenticatorAvailable()
    if (!canCheck) return AppLock.none
    return /iPhone/.test(navigator.userAgent) ? AppLock.face : AppLock.fingerprint
  },

  /**
   * Creates a key to the diary that the device only uses after it has verified its owner. Returns null if there is no key.
   * Unless the user or the system has cancelled, a toast says why.
   */
  makeKey: (ask: () => Promise<NewKeyQuestion>): Promise<NewKey | null> =>
    askOnce(async () => {
      const { challenge, user, excludeCredentials: _, extensions: __, hints: ___, ...options } = await ask()
      const publicKey = {
        ...options,
        challenge: decode(challenge),
        user: { ...user, id: decode(user.id) },
      } as PublicKeyCredentialCreationOptions
      const credential = (await navigator.credentials.create({ publicKey })) as PublicKeyCredential
      const response = credential.response as AuthenticatorAttestationResponse
      return {
        ...idsOf(credential),
        response: {
          clientDataJSON: encode(response.clientDataJSON),
          attestationObject: encode(response.attestationObject),
          transports: response.getTransports?.() as never,
        },
      }
    }),

  /**
   * Lets the device verify its owner and sign the core's challenge with a key from `makeKey`. Returns null if that fails or is
   * cancelled.
   */
  answerByKey: (ask: () => Promise<KeyQuestion>): Promise<KeyAnswer | null> =>
    askOnce(async () => {
      const { challenge, allowCredentials = [], rpId = '', userVerification = 'required' } = await ask()
      const allowedKeys = allowCredentials.map(({ id, transports }) => ({
        type: 'public-key' as const,
        id: decode(id),
        ...(transports && { transports: transports as AuthenticatorTransport[] }),
      }))
      const publicKey = {
        challenge: decode(challenge),
        allowCredentials: allowedKeys,
        rpId,
        userVerification,
      }
      const credential = (await navigator.credentials.get({ publicKey })) as PublicKeyCredential
      const { clientDataJSON, authenticatorData, signature } =
        credential.response as AuthenticatorAssertionResponse
      return {
        ...idsOf(credential),
        response: {
          clientDataJSON: encode(clientDataJSON),
          authenticatorData: encode(authenticatorData),
          signature: encode(signature),
        },
      }
    }),
}

const decode = (text: string) => new Uint8Array(base64urlnopad.decode(text))
const encode = (bytes: ArrayBuffer) => base64urlnopad.encode(new Uint8Array(bytes))

const idsOf = ({ id, rawId }: PublicKeyCredential) => ({
  id,
  rawId: encode(rawId),
  type: 'public-key' as const,
  clientExtensionResults: {},
})

/** Runs only one verification at a time, because the core only knows its latest challenge. */
async function askOnce<Answer>(ask: () => Promise<Answer>): Promise<Answer | null> {
  if (BiometricsHelper.isAsking) return null
  BiometricsHelper.isAsking = true
  try {
    if ((await BiometricsHelper.lockType()) === AppLock.none) throw new DOMException('', 'NotSupportedError')
    return await ask()
  } catch (error) {
    if (!(error instanceof DOMException)) throw error
    const { name, message } = error
    if (['NotSupportedError', 'ConstraintError'].includes(name)) {
      ToastHelper.showLockMessage(S.plzSetFingerprintOrFaceIdFirst)
    } else if (!['NotAllowedError', 'AbortError'].includes(name)) {
      ToastHelper.showLockMessage(message || S.error)
    }
    // NotAllowedError and AbortError mean that the user or the system has cancelled the verification, so no toast appears.
    return null
  } finally {
    BiometricsHelper.isAsking = false
  }
}
