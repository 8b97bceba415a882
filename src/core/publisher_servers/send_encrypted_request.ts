import { type DescMessage, fromBinary, type MessageShape, toBinary } from '@bufbuild/protobuf'
import { AppException } from '#common/errors/error_with_reason.ts'
import { readText } from '#core/sync/http/request.ts'
import { CryptoHelper } from './aes_encryption.ts'
import { type Response, ResponseSchema } from './api_pb.ts'
import type { PublisherClient } from './publisher_client.ts'

interface Message<Schema extends DescMessage> {
  readonly schema: Schema
  readonly value: MessageShape<Schema>
}

/** Sends encrypted Protobuf messages to the account server. `anyUnpack` reads the content of a response. */
export const DiaryAdapter = {
  /**
   * Sends a message to the account server, or a GET request if there is no message. For a sign-in, `did` is the device id for
   * the email address that was typed.
   */
  async requestV2<Schema extends DescMessage>(
    servers: PublisherClient,
    path: string,
    { message, did }: { readonly message?: Message<Schema>; readonly did?: string } = {},
  ): Promise<Response> {
    // Throws if no account server is set. Without a server there is no encryption key either.
    servers.addressOf('accountServer')
    const { accountCipherKey: key, accountCipherIv: iv } = servers.services
    const response = await servers.send({
      server: 'accountServer',
      path,
      contentType: 'application/x-protobuf',
      did,
      ...(message && { body: CryptoHelper.encryptAES(toBinary(message.schema, message.value), { key, iv }) }),
    })
    const encrypted = await readText(response)
    try {
      return fromBinary(ResponseSchema, CryptoHelper.decryptAES(encrypted, { key, iv }))
    } catch {
      throw new AppException('The response of the account server can’t be read', 'errorServer')
    }
  },
}
