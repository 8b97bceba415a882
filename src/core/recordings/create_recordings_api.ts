import type { Locator } from '#core/locator.ts'
import { Recordings } from './recordings.ts'
import type { RecordingsApi } from './recordings_api.ts'

export function createRecordingsApi(locator: Locator): RecordingsApi {
  const recordings = locator.get(Recordings)
  return {
    begin: () => recordings.begin(),
    end: () => recordings.end(),
    findInterrupted: () => recordings.findInterrupted(),
  }
}
