import { create, type DescMessage, type MessageShape } from '@bufbuild/protobuf'
import { anyUnpack } from '@bufbuild/protobuf/wkt'
import { AppException } from '#common/errors/error_with_reason.ts'
import {
  AuthResponseSchema,
  LoginReqSchema,
  ResetPwdReqSchema,
  type Response,
  SignUpReqSchema,
  UserSchema,
} from './api_pb.ts'
import type { PublisherClient } from './publisher_client.ts'
import { DiaryAdapter } from './send_encrypted_request.ts'
import type { AccountAnswer, VomoNetwork } from './vomo_network_api.ts'

type Account = Pick<
  VomoNetwork,
  'loginV2' | 'register' | 'getCurUserInfo' | 'getVerifyCode' | 'resetPwd' | 'logout'
>

const routes = '/authorizer/v2/user'

const toAnswer = ({ code, msg }: Response): AccountAnswer => ({ code, msg })

/** Returns the Protobuf message that a response of the account server contains. Throws if it has another type. */
function unpack<Schema extends DescMessage>({ data }: Response, schema: Schema): MessageShape<Schema> {
  const found = data && anyUnpack(data, schema)
  if (!found) throw new AppException(`The account server returned no ${schema.name}`, 'errorServer')
  return found
}

/**
 * Functions for the user's account. It is optional and only used for themes and templates that the user submits to the market.
 * The diary is never uploaded there.
 */
export function createAccountApi(servers: PublisherClient): Account {
  const { deviceId } = servers

  const authenticate = async (
    event: 'login-v2' | 'register',
    email: string,
    ask: (did: string) => Promise<Response>,
  ): Promise<AccountAnswer> => {
    const did = deviceId.getDid(email)
    deviceId.traceAuth(`${event}-start`, did, email)
    const answer = await ask(did)
    deviceId.traceAuth(`${event}-end`, did, email, answer)
    if (answer.code === 200) {
      const { accessToken: token, user } = unpack(answer, AuthResponseSchema)
      if (token === '') throw new AppException('The account server returned no token', 'errorServer')
      await servers.signIn({ email: user?.email || email, token })
    }
    return toAnswer(answer)
  }

  return {
    loginV2: (email, password) =>
      authenticate('login-v2', email, (did) => {
        const message = { schema: LoginReqSchema, value: create(LoginReqSchema, { email, password }) }
        return DiaryAdapter.requestV2(servers, `${routes}/login`, { message, did })
      }),

    register: (email, password) =>
      authenticate('register', email, (did) => {
        const value = create(SignUpReqSchema, { email, password, confirmPassword: password })
        const message = { schema: SignUpReqSchema, value }
        return DiaryAdapter.requestV2(servers, `${routes}/sign_up`, { message, did })
      }),

    async getCurUserInfo() {
      const { token } = servers.user
      if (!token) return
      const did = deviceId.getDid()
      deviceId.traceAuth('user-info-start', did)
      const answer = await DiaryAdapter.requestV2(servers, `${routes}/info`, { did })
      deviceId.traceAuth('user-info-end', did, undefined, answer)
      // The user may have signed out or changed the account while the server was answering.
      if (answer.code === 200 && token === servers.user.token) {
        await servers.signIn({ token, ...emailOf(answer) })
      }
    },

    // The email address is put into the URL unchanged, because the page accepts only addresses that need no encoding.
    getVerifyCode: async (email) =>
      toAnswer(await DiaryAdapter.requestV2(servers, `${routes}/reset_pwd_code?email=${email}`)),

    async resetPwd(email, code, password) {
      const value = create(ResetPwdReqSchema, { email, code, password })
      const message = { schema: ResetPwdReqSchema, value }
      return toAnswer(await DiaryAdapter.requestV2(servers, `${routes}/reset_pwd`, { message }))
    },

    async logout() {
      const answer = await DiaryAdapter.requestV2(servers, `${routes}/logout`)
      if (answer.code === 200) await servers.signOut()
      return toAnswer(answer)
    },
  }
}

const emailOf = (answer: Response) => ({ email: unpack(answer, UserSchema).email })
