/*
 * Passes four sync description texts, in a fixed order, to the row that opens them.
 */
import { ReadBeforeSyncRow } from '#app/pages/sync/read_before_sync_row.tsx'
import { S } from '#common/texts/s.ts'

export function HowSyncWorksRow() {
  return (
    <ReadBeforeSyncRow
      notes={[S.syncDescFilterThisDevice, S.syncDescAutoSync, S.syncDescManualSync, S.syncDescMoreInfo]}
    />
  )
}
