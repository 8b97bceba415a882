/*
 * Sends a request with an optional JSON body through the given client and parses the text of the
 * answer into an `AppResponse`. Without `data`, the request has no body.
 */
import { AppException } from '#common/errors/error_with_reason.ts'
import { AppResponse } from '#common/records/account/app_response.ts'
import { readText } from '#core/sync/http/request.ts'
import type { PublisherClient, ServerRequest } from './publisher_client.ts'

interface JsonRequest extends Pick<ServerRequest, 'server' | 'path' | 'headers'> {
  readonly data?: object
}

/** Sends JSON requests to the servers of the app's publisher. */
export const DiaryJsonAdapter = {
  async request(servers: PublisherClient, { data, ...options }: JsonRequest): Promise<AppResponse> {
    const response = await servers.send({
      ...options,
      contentType: 'application/json; charset=utf-8',
      ...(data && { body: JSON.stringify(data) }),
    })
    // Stays outside the `try`, so that an error while reading keeps its own reason; only
    // unparsable text becomes `errorServer`.
    const text = await readText(response)
    try {
      return AppResponse.fromString(text)
    } catch {
      throw new AppException(`The response of ${options.server} can’t be read`, 'errorServer')
    }
  },
}
