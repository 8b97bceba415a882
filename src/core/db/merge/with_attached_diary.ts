import type { TableStore } from '#core/db/table_store.ts'

/** All tables that a merge reads. */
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

export type MergedTable = (typeof tables)[number]

/**
 * Does something while SQL on our diary can read another one, under two names: `whole` is all of it, and `there` has the
 * same tables with the part that is merged at the moment.
 */
export async function withAttachedDiary(
  here: TableStore,
  there: TableStore,
  work: () => Promise<void>,
): Promise<void> {
  here.run('ATTACH ? AS whole', there.path)
  try {
    here.run("ATTACH ':memory:' AS there")
    for (const table of tables) {
      here.run(`CREATE TABLE there.${table} AS SELECT * FROM whole.${table} WHERE false`)
    }
    await work()
  } finally {
    // It may have been closed on the way.
    if (here.isOpen) for (const { name } of here.all<{ name: string }>(attached)) here.run(`DETACH ${name}`)
  }
}

const attached = "SELECT name FROM pragma_database_list WHERE name IN ('whole', 'there')"
