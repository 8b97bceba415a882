/*
 * Checks the level and text that a Logger hands to the printer.
 */
import { expect, test } from 'vitest'
import { AppException } from '#common/errors/error_with_reason.ts'
import { Logger, LogHelper } from './logger.ts'

test('prints log messages with their errors', () => {
  const printed: [string, string][] = []
  // The printer is shared by all loggers and must be set first, because entries logged without one
  // are dropped.
  LogHelper.setupLogger((level, text) => printed.push([level, text]))
  const logger = new Logger('AppHelper')

  logger.warning('slow disk')
  logger.severe('no disk', new AppException('gone'))

  expect(printed.map(([level]) => level)).toEqual(['WARNING', 'SEVERE'])
  expect(printed[0]?.[1].split('\n')[1]).toBe('│ WARNING AppHelper: slow disk')
  expect(printed[1]?.[1]).toContain('│ SEVERE AppHelper: no disk\n│ AppException: gone\n│     at ')
})
