import { clockOffset } from '../../common/time/clock.ts'
import type { Locator } from '../locator.ts'
import { KVHelper } from '../settings/key_value_store.ts'
import type { SessionApi } from './session_api.ts'

export function createSessionApi(locator: Locator, build: string): SessionApi {
  return {
    start({ timeZone }) {
      adoptTimeZone(timeZone)
      return { settings: locator.get(KVHelper).snapshot(), clockOffset: clockOffset(), build }
    },
  }
}

/** The person's time zone is the page's: the core may run with another one, as services often do. */
function adoptTimeZone(timeZone: string): void {
  new Intl.DateTimeFormat('en', { timeZone })
  process.env.TZ = timeZone
}
