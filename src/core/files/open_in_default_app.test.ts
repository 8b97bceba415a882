/*
 * Puts a fake xdg-open first in the PATH and reads back what it was given. The script writes each
 * argument on a line of its own, and its last command sets the exit code: 0 until a file named
 * refuse exists, then 1.
 */
import { chmod, readFile, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { expect, test, vi } from 'vitest'
import { FileOpenHelper } from './open_in_default_app.ts'
import { testFolder } from './test_folder.ts'

test.runIf(process.platform === 'linux')(
  'passes the exact path to the system, refuses programs, and reports a failure',
  async () => {
    const folder = await testFolder()
    const opener = join(folder, 'xdg-open')
    await writeFile(
      opener,
      `#!/bin/sh\nprintf '%s\\n' "$@" > "${folder}/asked"\ntest ! -e "${folder}/refuse"\n`,
    )
    await chmod(opener, 0o755)
    vi.stubEnv('PATH', `${folder}:${process.env.PATH}`)

    // A shell would expand or split this name. It must arrive as a single argument.
    const path = '/trip/$(touch x) "a"; b & c.pdf'
    await FileOpenHelper.openFile(path)
    expect(await readFile(join(folder, 'asked'), 'utf8')).toBe(`${path}\n`)

    // Only the end of the name counts, in any case, so an earlier .pdf doesn't help.
    for (const program of [
      '/a.pdf.EXE',
      '/a.exe.',
      '/a.desktop',
      '/a.sh',
      '/a.url',
      '/a.settingcontent-ms',
      '/a',
    ]) {
      await expect(FileOpenHelper.openAttachment(program)).rejects.toThrow('may be programs')
    }
    await FileOpenHelper.openAttachment('/notes.shtml')
    expect(await readFile(join(folder, 'asked'), 'utf8')).toBe('/notes.shtml\n')

    await writeFile(join(folder, 'refuse'), '')
    await expect(FileOpenHelper.openFile(path)).rejects.toThrow('no program')
    vi.unstubAllEnvs()
  },
)
