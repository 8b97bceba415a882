import { type DescMessage, fromBinary, type MessageShape, toBinary } from '@bufbuild/protobuf'
import { AppException } from '#common/errors/app_exception.ts'
import { textOf } from '#core/sync/http/request.ts'
import { type Response, ResponseSchema } from './api_pb.ts'
import { CryptoHelper } from './crypto_helper.ts'
import type { MakersServers } from './makers_servers.ts'

interface Message<Schema extends DescMessage> {
  readonly schema: Schema
  readonly value: MessageShape<Schema>
}

/** Speaks with the account server, in packed messages. What its answer holds is read by `anyUnpack`. */
export const DiaryAdapter = {
  /** Without a message the server is only asked. Whoever signs in gives the id of the address that was typed. */
  async requestV2<Schema extends DescMessage>(
    servers: MakersServers,
    path: string,
    { message, did }: { readonly message?: Message<Schema>; readonly did?: string } = {},
  ): Promise<Response> {
    // Without a server there is no key either by which a message could be packed.
    servers.addressOf('accountServer')
    const { accountCipherKey: key, accountCipherIv: iv } = servers.settings
    const answer = await servers.ask({
      server: 'accountServer',
      path,
      contentType: 'application/x-protobuf',
      did,
      ...(message && { body: CryptoHelper.encryptAES(toBinary(message.schema, message.value), { key, iv }) }),
    })
    const packed = await textOf(answer)
    try {
      return fromBinary(ResponseSchema, CryptoHelper.decryptAES(packed, { key, iv }))
    } catch {
      throw new AppException('The account server answered nonsense', 'errorServer')
    }
  },
}
