import type { AppDb } from '#core/db/app_db.ts'

/** Does something while another file can be read by a name: `there.vomo_diary_piece`. */
export function attached<Result>(db: AppDb, name: string, path: string, work: () => Result): Result {
  db.run(`ATTACH ? AS ${name}`, path)
  try {
    return work()
  } finally {
    db.run(`DETACH ${name}`)
  }
}
