/*
 * Defines the state behind the sync button: one list of status names feeds both the record's field
 * and the type, and new states start as idle.
 */
import { boolean, oneOf, text } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'

const syncStatuses = ['idle', 'needsSync', 'syncing', 'success', 'failure'] as const

export type SyncStatus = (typeof syncStatuses)[number]

/** What the sync button on the home page shows. */
export const SyncStateInfo = record('SyncStateInfo', {
  needSyncing: boolean().default(false),
  status: oneOf(syncStatuses).default('idle'),
  errorMessage: text().nullable(),
})

export type SyncStateInfo = ReturnType<typeof SyncStateInfo.of>
