/*
 * Answers encrypted account requests from a list in memory, so the accounts last as long as the
 * object that holds them. `answer` looks up the sender by bearer token, hands a decoder to
 * `#answer`, and encrypts the `Response` that comes back. Login, sign-up and password resets work
 * without a token and are therefore checked first. Sign-up and login hand out the token that the
 * remaining routes ask for.
 */
import { randomUUID } from 'node:crypto'
import type { IncomingHttpHeaders } from 'node:http'
import { create, type DescMessage, fromBinary, type MessageShape, toBinary } from '@bufbuild/protobuf'
import { anyPack } from '@bufbuild/protobuf/wkt'
import {
  AuthResponseSchema,
  LoginReqSchema,
  ResetPwdReqSchema,
  type Response,
  ResponseSchema,
  SignUpReqSchema,
  UserSchema,
} from '#core/network/api_pb.ts'
import { CryptoHelper } from '#core/network/crypto_helper.ts'

/** Key and initialization vector for the messages of this server. The diary must be started with the same ones. */
export const cipher = { key: 'market4calvorin1', iv: '1niroval4tekram0' }

/** The code that the e-mail for a forgotten password would contain. */
export const resetCode = '246810'

interface Account {
  readonly email: string
  readonly password: string
  readonly token: string
}

/** The user accounts of the test server. */
export class Accounts {
  #all: readonly Account[] = []

  /** Decrypts a message and returns the encrypted response. */
  answer(
    deed: string,
    query: URLSearchParams,
    { authorization }: IncomingHttpHeaders,
    packed: string,
  ): string {
    // Decryption waits until a route calls this, so the GET routes, which read nothing from the
    // body, work with an empty one.
    const read = <Schema extends DescMessage>(schema: Schema): MessageShape<Schema> =>
      fromBinary(schema, CryptoHelper.decryptAES(packed, cipher))
    // The whole header must match. Without one, `own` stays undefined.
    const own = this.#all.find(({ token }) => authorization === `Bearer ${token}`)
    const value = this.#answer(deed, query, own, read)
    return CryptoHelper.encryptAES(toBinary(ResponseSchema, value), cipher)
  }

  #answer(
    deed: string,
    query: URLSearchParams,
    own: Account | undefined,
    read: <Schema extends DescMessage>(schema: Schema) => MessageShape<Schema>,
  ): Response {
    const find = (email: string | null) => this.#all.find((account) => account.email === email)
    if (deed === 'POST /authorizer/v2/user/login') {
      const { email, password } = read(LoginReqSchema)
      const account = find(email)
      // For an unknown email the left side is undefined, which no decoded string equals, so
      // `welcome` gets an existing account.
      return account?.password === password ? welcome(account) : refuse('Wrong email or password')
    }
    if (deed === 'POST /authorizer/v2/user/sign_up') {
      const { email, password, confirmPassword } = read(SignUpReqSchema)
      if (find(email)) return refuse('This email has an account already')
      if (password.length < 6 || password !== confirmPassword) return refuse('The password is too short')
      const account = { email, password, token: randomUUID() }
      this.#all = [...this.#all, account]
      return welcome(account)
    }
    if (deed === 'GET /authorizer/v2/user/reset_pwd_code') {
      // A missing `email` parameter gives null, which equals no stored email and so ends in the
      // refusal.
      return find(query.get('email')) ? well : refuse('Nobody has that email')
    }
    if (deed === 'POST /authorizer/v2/user/reset_pwd') {
      const { email, code, password } = read(ResetPwdReqSchema)
      if (!find(email) || code !== resetCode) return refuse('Wrong code')
      // Swaps in a copy with the new password. The token stays the same, so whoever was logged in
      // remains so.
      this.#all = this.#all.map((account) => (account.email === email ? { ...account, password } : account))
      return well
    }
    if (!own) return refuse('Who are you?')
    if (deed === 'GET /authorizer/v2/user/info') {
      return create(ResponseSchema, { code: 200, data: anyPack(UserSchema, userOf(own)) })
    }
    // In this API, `logout` deletes the account.
    if (deed === 'GET /authorizer/v2/user/logout') {
      // Compares objects, not emails: `own` was taken from this same list, and no other request
      // can run in between, as everything here is synchronous.
      this.#all = this.#all.filter((account) => account !== own)
      return well
    }
    return refuse('Nobody does that here')
  }
}

const well = create(ResponseSchema, { code: 200, msg: 'ok' })
const refuse = (msg: string) => create(ResponseSchema, { code: 400, msg })
const userOf = ({ email }: Account) => create(UserSchema, { email, account: email })

/**
 * Login and sign-up share this answer, so a new account is logged in at once.
 */
function welcome(account: Account): Response {
  const answer = create(AuthResponseSchema, { accessToken: account.token, user: userOf(account) })
  return create(ResponseSchema, { code: 200, data: anyPack(AuthResponseSchema, answer) })
}
