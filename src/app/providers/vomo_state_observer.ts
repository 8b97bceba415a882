import { Logger } from '#common/logging/logger.ts'
import type { ProviderObserver } from './provider_container.ts'

const logger = new Logger('VomoStateObserver')

/** Tells the log which holders come, change, fail and go. */
export class VomoStateObserver implements ProviderObserver {
  added(name: string): void {
    logger.fine(`${name} added`)
  }

  updated(name: string): void {
    logger.fine(`${name} updated`)
  }

  disposed(name: string): void {
    logger.fine(`${name} disposed`)
  }

  failed(name: string, error: unknown): void {
    logger.fine(`${name} failed`, error)
  }
}
