import type { TableStore } from '#core/db/table_store.ts'

/** Tables that a merge reads from the other device's database. */
const tables = [
  'vomo_diary_piece',
  'vomo_diary_comment',
  'diary_media',
  'vomo_diary_piece_tag_rel',
  'diary_entry_history',
  'vomo_diary_tag',
  'vomo_diary_template',
  'vomo_diary_theme',
] as const

/**
 * Runs `work` while SQL statements can read another device's database under two schema names. `source` is the complete
 * database, and `batch` has the same tables with only the rows of the current batch.
 */
export async function withAttachedDiary(
  here: TableStore,
  there: TableStore,
  work: () => Promise<void>,
): Promise<void> {
  here.run('ATTACH ? AS source', there.path)
  try {
    here.run("ATTACH ':memory:' AS batch")
    for (const table of tables) {
      here.run(`CREATE TABLE batch.${table} AS SELECT * FROM source.${table} WHERE false`)
    }
    await work()
  } finally {
    // This device's database may have been closed during the merge.
    if (here.isOpen) for (const { name } of here.all<{ name: string }>(attached)) here.run(`DETACH ${name}`)
  }
}

const attached = "SELECT name FROM pragma_database_list WHERE name IN ('source', 'batch')"

export type AttachedTable = (typeof tables)[number]
