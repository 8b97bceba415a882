/*
 * Plays the account service: each request is decrypted as far as its route needs, handled against
 * a list in memory, and answered with an encrypted `Response`. `answer` does the encryption and
 * finds the user of the token, while `#answer` picks the route and changes the list. Success or
 * failure is told by the `code` inside the message, 200 or 400. A client signs up or logs in
 * first, then sends the received token as `Bearer <token>`.
 */
import { randomUUID } from 'node:crypto'
import type { IncomingHttpHeaders } from 'node:http'
import { create, type DescMessage, fromBinary, type MessageShape, toBinary } from '@bufbuild/protobuf'
import { anyPack } from '@bufbuild/protobuf/wkt'
import { CryptoHelper } from '#core/publisher_servers/aes_encryption.ts'
import {
  AuthResponseSchema,
  LoginReqSchema,
  ResetPwdReqSchema,
  type Response,
  ResponseSchema,
  SignUpReqSchema,
  UserSchema,
} from '#core/publisher_servers/api_pb.ts'

/**
 * Key and initialization vector with which messages about accounts are encrypted. The diary must be started with the same ones.
 */
export const accountCipher = { key: 'market4calvorin1', iv: '1niroval4tekram0' }

/** The code that the e-mail for a forgotten password would contain. */
export const passwordResetCode = '246810'

interface Account {
  readonly email: string
  readonly password: string
  readonly token: string
}

/** The user accounts of the test server. */
export class MarketAccounts {
  #all: readonly Account[] = []

  /** Decrypts a request about accounts and returns the encrypted response. */
  answer(
    route: string,
    query: URLSearchParams,
    { authorization }: IncomingHttpHeaders,
    encrypted: string,
  ): string {
    // The schema depends on the route, so decoding is left to `#answer`, which calls this with the
    // right one.
    const read = <Schema extends DescMessage>(schema: Schema): MessageShape<Schema> =>
      fromBinary(schema, CryptoHelper.decryptAES(encrypted, accountCipher))
    const user = this.#all.find(({ token }) => authorization === `Bearer ${token}`)
    const value = this.#answer(route, query, user, read)
    return CryptoHelper.encryptAES(toBinary(ResponseSchema, value), accountCipher)
  }

  /**
   * The order matters: routes above the check for `user` serve people who are not logged in, those
   * below it need an account.
   */
  #answer(
    route: string,
    query: URLSearchParams,
    user: Account | undefined,
    read: <Schema extends DescMessage>(schema: Schema) => MessageShape<Schema>,
  ): Response {
    const find = (email: string | null) => this.#all.find((account) => account.email === email)
    if (route === 'POST /authorizer/v2/user/login') {
      const { email, password } = read(LoginReqSchema)
      const account = find(email)
      // An unknown email and a wrong password get the same message. The comparison also proves
      // that `account` exists, since undefined equals no string.
      return account?.password === password ? loginResponse(account) : fail('Wrong email or password')
    }
    if (route === 'POST /authorizer/v2/user/sign_up') {
      const { email, password, confirmPassword } = read(SignUpReqSchema)
      if (find(email)) return fail('This email has an account already')
      if (password.length < 6 || password !== confirmPassword) return fail('The password is too short')
      // The token is made once, at sign-up. Later logins return the same one, so several devices
      // can use an account side by side.
      const account = { email, password, token: randomUUID() }
      this.#all = [...this.#all, account]
      return loginResponse(account)
    }
    if (route === 'GET /authorizer/v2/user/reset_pwd_code') {
      return find(query.get('email')) ? ok : fail('Nobody has that email')
    }
    if (route === 'POST /authorizer/v2/user/reset_pwd') {
      const { email, code, password } = read(ResetPwdReqSchema)
      if (!find(email) || code !== passwordResetCode) return fail('Wrong code')
      // Only the password changes; email and token are carried over, so existing logins continue
      // to work.
      this.#all = this.#all.map((account) => (account.email === email ? { ...account, password } : account))
      return ok
    }
    // Unknown routes end here too when nobody is logged in; with a valid token they reach the last
    // line instead.
    if (!user) return fail('Who are you?')
    if (route === 'GET /authorizer/v2/user/info') {
      return create(ResponseSchema, { code: 200, data: anyPack(UserSchema, userOf(user)) })
    }
    // In this API, `logout` deletes the account.
    if (route === 'GET /authorizer/v2/user/logout') {
      // Once the account is gone, its token matches nobody, and the email is free for a new
      // sign-up.
      this.#all = this.#all.filter((account) => account !== user)
      return ok
    }
    return fail('Nobody does that here')
  }
}

const ok = create(ResponseSchema, { code: 200, msg: 'ok' })
const fail = (msg: string) => create(ResponseSchema, { code: 400, msg })
/**
 * The email doubles as the account name. The password is left out of what is sent.
 */
const userOf = ({ email }: Account) => create(UserSchema, { email, account: email })

function loginResponse(account: Account): Response {
  const answer = create(AuthResponseSchema, { accessToken: account.token, user: userOf(account) })
  return create(ResponseSchema, { code: 200, data: anyPack(AuthResponseSchema, answer) })
}
