import type Database from 'better-sqlite3'
import diff from 'fast-diff'
import { EditorBody } from '#common/body/editor_body.ts'
import { PlainBody } from '#common/body/plain_body.ts'
import { parsed } from '#common/records/json_members.ts'
import { EntryHistory } from '#core/db/merge/entry_history.ts'
import { allWritten, comments } from '#core/db/merge/written.ts'
import { hole } from './legible.ts'

interface Damaged {
  readonly id: string
  readonly event: string
  readonly isEmpty: number
  readonly known: string | null
  readonly history: Buffer | null
}

/**
 * What only the damage took away is no deletion, and the next sync must not make it one on all devices: an entry or a
 * comment that has lost words says there again what others have last heard of it.
 */
export function fillHoles(db: Database.Database): void {
  for (const written of allWritten) {
    const { sqlName } = written.table
    const column = written === comments ? 'comment' : 'event'
    const damaged = db.prepare(
      `SELECT id, ${written.event('now')} AS event, now.${column} = '' AS isEmpty, known.event AS known, history
       FROM ${sqlName} AS now LEFT JOIN diary_known_text AS known USING (id)
       LEFT JOIN diary_entry_history AS own USING (id)
       WHERE (instr(now.${column}, ?) OR now.${column} = '') AND coalesce(known.event, history, '') <> ''`,
    )
    const change = db.prepare(`UPDATE ${sqlName} SET ${column} = ? WHERE id = ?`)
    for (const { id, event, isEmpty, known, history } of damaged.all(hole) as Damaged[]) {
      const before = known || EditorBody.store(EntryHistory.open(history, '').document)
      const body = isEmpty ? before : filled(event, before)
      change.run(written === comments ? PlainBody.textOf(body) : body, id)
    }
  }
}

/** What was written since stays. A hole in much of that has taken away what nobody else knows. */
function filled(damaged: string, known: string): string {
  let [text, lost, fresh] = ['', '', '']
  for (const [kind, part] of [...diff(known, damaged, undefined, true), [diff.EQUAL, ''] as const]) {
    if (kind === diff.DELETE) lost += part
    else if (kind === diff.INSERT) fresh += part
    else {
      text += (fresh.length <= lost.length ? fresh.replace(hole, () => lost) : fresh) + part
      lost = ''
      fresh = ''
    }
  }
  return parsed(text) === undefined ? damaged : text
}
