import { spawnSync } from 'node:child_process'
import { onTestFinished, type TestContext } from 'vitest'

/** Makes a folder a small disk of its own for one test, or skips it: only the system's own user can do that. */
export function smallDisk(folder: string, size: string, skip: TestContext['skip']): void {
  const { status } = spawnSync('mount', ['-t', 'tmpfs', '-o', `size=${size}`, 'tmpfs', folder])
  skip(status !== 0, 'Only the system’s own user can make a small disk.')
  onTestFinished(() => void spawnSync('umount', [folder]))
}
