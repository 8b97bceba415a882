/*
 * Forwards three functions to the `Recordings` of the locator; `write` and `deleteOriginalsOf`
 * aren't part of this API.
 */
import type { ServiceLocator } from '#core/service_locator.ts'
import { Recordings } from './recordings.ts'
import type { RecordingsApi } from './recordings_api.ts'

export function createRecordingsApi(locator: ServiceLocator): RecordingsApi {
  const recordings = locator.get(Recordings)
  return {
    begin: () => recordings.begin(),
    end: () => recordings.end(),
    findInterrupted: () => recordings.findInterrupted(),
  }
}
