import { S } from '#common/texts/s.ts'
import { chineseReleaseNotes } from './chinese_release_notes.ts'
import { englishReleaseNotes } from './english_release_notes.ts'
import { untranslatedReleaseNotes } from './untranslated_release_notes.ts'

/** The notes of one release of the app. */
export interface UpdateLog {
  /** Name of the release, such as "Version 3.0.0". */
  readonly version: string
  /** Date of the release, in the format in which dates were written at that time. */
  readonly date: string
  readonly features: readonly string[]
  readonly optimizes: readonly string[]
  readonly bugs: readonly string[]
}

export const UpdateLog = {
  /**
   * Returns the changes of a release in groups: new features, improvements and fixes, each with an icon and a title. Empty
   * groups are left out.
   */
  sections: ({ features, optimizes, bugs }: UpdateLog) =>
    [
      { words: S.versionAdd, lines: features },
      { words: S.versionOptimize, lines: optimizes },
      { words: S.versionBugFix, lines: bugs },
    ].flatMap(({ words, lines }) => {
      const [sign = ''] = words
      return lines.length > 0
        ? [{ words: words.trim(), sign, title: words.slice(sign.length).trim(), lines }]
        : []
    }),

  /** Returns the changes of a release as plain text, with a line for each change. */
  getVersionDetail: (log: UpdateLog): string =>
    UpdateLog.sections(log)
      .flatMap(({ words, lines }) => lines.map((line) => `·${words}: ${line}\n`))
      .join(''),

  versionCopy: (log: UpdateLog): string => `${log.version}\n${UpdateLog.getVersionDetail(log)}`,
}

/**
 * Reads release notes. Each release begins with its number and date; "+" marks a new feature, "~" an improvement and "!" a fix.
 */
function parseReleases(text: string): UpdateLog[] {
  return text
    .trim()
    .split('\n\n')
    .map((release) => {
      const [head = '', ...lines] = release.split('\n')
      const [version, date = ''] = head.split(' ')
      const linesWithMark = (mark: string) =>
        lines.flatMap((line) => (line.startsWith(mark) ? line.slice(2) : []))
      return {
        version: `Version ${version}`,
        date,
        features: linesWithMark('+'),
        optimizes: linesWithMark('~'),
        bugs: linesWithMark('!'),
      }
    })
}

/**
 * Notes of all releases for Chinese users, the newest first. `enLogs` are those for English users. They lack later releases
 * that have no English notes.
 */
export const chineseUpdateLogs: readonly UpdateLog[] = parseReleases(
  chineseReleaseNotes + untranslatedReleaseNotes,
)
export const enLogs: readonly UpdateLog[] = parseReleases(englishReleaseNotes + untranslatedReleaseNotes)
