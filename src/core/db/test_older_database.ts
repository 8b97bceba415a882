/*
 * Creates a SQLite file with the schema, sample rows and user_version of a chosen app version. The
 * history list pairs a version with the SQL that it added, and writeOlderDatabase runs the pairs
 * up to the chosen version in one transaction. The order of the list matters, as later steps alter
 * tables that earlier ones created. Sample rows come with the step that creates their table, so a
 * file of version 7 has entries and a tag, but no comments or media.
 */
import Database from 'better-sqlite3'

/** SQL by which each version of the app has extended the database schema. */
const history: readonly (readonly [version: number, sql: string])[] = [
  [
    6,
    `CREATE TABLE vomo_diary_piece (id TEXT NOT NULL, event TEXT NOT NULL, thought TEXT NOT NULL, image TEXT NOT NULL,
       date INTEGER NOT NULL, time INTEGER NOT NULL, mood TEXT NOT NULL, weather TEXT NOT NULL, location TEXT NOT NULL,
       blur INTEGER NOT NULL CHECK (blur IN (0, 1)), deleted INTEGER NOT NULL DEFAULT 0 CHECK (deleted IN (0, 1)),
       deleted_time INTEGER NOT NULL DEFAULT 0, create_time INTEGER NOT NULL, update_time INTEGER NOT NULL,
       word_count INTEGER NOT NULL DEFAULT 0, image_count INTEGER NOT NULL DEFAULT 0, PRIMARY KEY (id));
     CREATE TABLE vomo_diary_tag (id TEXT NOT NULL, tag TEXT NOT NULL, deleted INTEGER NOT NULL DEFAULT 0,
       create_time INTEGER NOT NULL, update_time INTEGER NOT NULL, color INTEGER NOT NULL,
       deleted_time INTEGER DEFAULT 0, latest_used_time INTEGER DEFAULT 0, PRIMARY KEY (id));
     CREATE TABLE vomo_diary_piece_tag_rel (id TEXT NOT NULL, piece_id TEXT NOT NULL, tag_id TEXT NOT NULL,
       create_time INTEGER NOT NULL, diary_deleted INTEGER NOT NULL DEFAULT 0,
       diary_deleted_time INTEGER NOT NULL DEFAULT 0, tag_deleted INTEGER NOT NULL DEFAULT 0,
       tag_deleted_time INTEGER NOT NULL DEFAULT 0, PRIMARY KEY (id));

     INSERT INTO vomo_diary_piece (id, event, thought, image, date, time, mood, weather, location, blur, deleted,
       deleted_time, create_time, update_time) VALUES
       ('old', '[{"insert":"It''s snowing\\n"}]', '', 'image/a.jpg,,/image/b.jpg', 0, 1000, '😎', '', '', 0, 0, 0, 1, 2000),
       ('binned', '', '', 'image/b.jpg,image/a.jpg,image/c.jpg', 0, 1000, '', '', '', 0, 1, 0, 1, 3000),
       ('gone', '', '', 'image/gone.jpg', 0, 1000, '', '', '', 0, 1, 4000, 1, 4000);
     INSERT INTO vomo_diary_tag (id, tag, create_time, update_time, color) VALUES ('winter', '冬天', 1, 1, 0);
     INSERT INTO vomo_diary_piece_tag_rel (id, piece_id, tag_id, create_time) VALUES ('link', 'old', 'winter', 1)`,
  ],
  [7, 'ALTER TABLE vomo_diary_piece ADD COLUMN star REAL NOT NULL DEFAULT 0.0'],
  [9, 'ALTER TABLE vomo_diary_piece ADD COLUMN thought_count INTEGER NOT NULL DEFAULT 0'],
  [10, 'ALTER TABLE vomo_diary_piece ADD COLUMN is_capsule INTEGER NOT NULL DEFAULT 0'],
  [
    11,
    `CREATE TABLE vomo_diary_template (id TEXT NOT NULL, title TEXT NOT NULL, template TEXT NOT NULL,
       position INTEGER NOT NULL, create_time INTEGER NOT NULL, update_time INTEGER NOT NULL, PRIMARY KEY (id));
     INSERT INTO vomo_diary_template VALUES ('template_Song medley', 'My songs', '', 0, 1, 1)`,
  ],
  [12, 'ALTER TABLE vomo_diary_tag ADD COLUMN parent_tag_id TEXT REFERENCES vomo_diary_tag (id)'],
  [
    14,
    `CREATE TABLE vomo_diary_theme (id TEXT NOT NULL, theme TEXT NOT NULL, position INTEGER NOT NULL,
       dark INTEGER NOT NULL DEFAULT 0, PRIMARY KEY (id));
     INSERT INTO vomo_diary_theme VALUES ('mine', '{}', 0, 1)`,
  ],
  [
    16,
    `ALTER TABLE vomo_diary_template ADD COLUMN deleted INTEGER NOT NULL DEFAULT 0;
     ALTER TABLE vomo_diary_theme ADD COLUMN deleted INTEGER NOT NULL DEFAULT 0;
     ALTER TABLE vomo_diary_theme ADD COLUMN create_time INTEGER NOT NULL DEFAULT 0;
     ALTER TABLE vomo_diary_theme ADD COLUMN update_time INTEGER NOT NULL DEFAULT 0`,
  ],
  [
    17,
    `CREATE TABLE vomo_diary_comment (id TEXT NOT NULL, comment TEXT NOT NULL, image TEXT, diary TEXT NOT NULL,
       deleted INTEGER NOT NULL DEFAULT 0, create_time INTEGER NOT NULL, update_time INTEGER NOT NULL,
       PRIMARY KEY (id));
     INSERT INTO vomo_diary_comment (id, comment, image, diary, create_time, update_time) VALUES
       ('remark', 'Still snowing', 'image/d.jpg', 'old', 5000, 5000), ('plain', 'Melted', NULL, 'old', 6000, 6000)`,
  ],
  [18, 'ALTER TABLE vomo_diary_tag ADD COLUMN archived INTEGER NOT NULL DEFAULT 0'],
  [
    22,
    `ALTER TABLE vomo_diary_piece ADD COLUMN festival TEXT NOT NULL DEFAULT '';
     ALTER TABLE vomo_diary_comment ADD COLUMN capsule_count INTEGER NOT NULL DEFAULT 0;
     ALTER TABLE vomo_diary_comment ADD COLUMN as_diary INTEGER NOT NULL DEFAULT 0;
     ALTER TABLE vomo_diary_comment ADD COLUMN media_count INTEGER NOT NULL DEFAULT 0;
     ALTER TABLE vomo_diary_tag ADD COLUMN pin_position INTEGER NOT NULL DEFAULT 0;
     CREATE TABLE diary_media (name TEXT NOT NULL, path TEXT NOT NULL, media_type INTEGER NOT NULL, thumbnail_path TEXT,
       diary TEXT, comment TEXT, size INTEGER NOT NULL, position INTEGER NOT NULL, extra TEXT NOT NULL,
       file_create_time INTEGER NOT NULL DEFAULT 0, duration INTEGER NOT NULL DEFAULT 0,
       calendar_date INTEGER NOT NULL DEFAULT 0, deleted INTEGER NOT NULL DEFAULT 0, create_time INTEGER NOT NULL,
       update_time INTEGER NOT NULL, PRIMARY KEY (path));
     INSERT INTO diary_media (name, path, media_type, diary, comment, size, position, extra, deleted, create_time,
       update_time) VALUES
       ('a.jpg', 'image/a.jpg', 0, 'old', NULL, 0, 1, '', 0, 1000, 1000),
       ('b.jpg', '/image/b.jpg', 0, 'old', NULL, 0, 3, '', 0, 1000, 1000),
       ('d.jpg', 'image/d.jpg', 0, NULL, 'remark', 0, 1, '', 0, 5000, 5000)`,
  ],
  [
    28,
    `ALTER TABLE vomo_diary_piece ADD COLUMN extra TEXT NOT NULL DEFAULT '';
     ALTER TABLE vomo_diary_comment ADD COLUMN extra TEXT NOT NULL DEFAULT ''`,
  ],
]

/** Writes a small database, as an older or a future version of the app would have left it. */
export function writeOlderDatabase(path: string, version: number): void {
  // Creates the file if there is none. From version 6 on, the path must not lead to a database
  // that already has these tables, because CREATE TABLE without IF NOT EXISTS fails on them.
  const file = new Database(path)
  // transaction only returns a function, which the call at the end runs. If a statement fails, the
  // tables, rows and version number are all rolled back together.
  file.transaction(() => {
    // A version between two steps gets the schema of the earlier one: 15 runs the steps from 6 to
    // 14, and 5 runs none. Rows from earlier steps get the defaults of columns added later, and
    // SQLite refuses a new NOT NULL column without a default. The template row of step 11 gives
    // six values without naming columns, which fits only until step 16 adds a seventh. exec is
    // needed because some steps hold several statements.
    for (const [since, sql] of history) if (since <= version) file.exec(sql)
    file.pragma(`user_version = ${version}`)
  })()
  // The caller gets just the file, with no connection left open on it.
  file.close()
}
