/*
 * Passes four sync description texts, in a fixed order, to `InstructionsRow`.
 */
import { InstructionsRow } from '#app/pages/sync/instructions_row.tsx'
import { S } from '#common/texts/s.ts'

export function SyncInstructionsRow() {
  return (
    <InstructionsRow
      notes={[S.syncDescFilterThisDevice, S.syncDescAutoSync, S.syncDescManualSync, S.syncDescMoreInfo]}
    />
  )
}
