import { spawnSync } from 'node:child_process'
import { onTestFinished, type TestContext } from 'vitest'

/** Mounts a small disk at a folder for one test. This needs root, so the test is skipped without it. */
export function mountSmallDisk(folder: string, size: string, skip: TestContext['skip']): void {
  const { status } = spawnSync('mount', ['-t', 'tmpfs', '-o', `size=${size}`, 'tmpfs', folder])
  skip(status !== 0, 'Only root can mount a small disk.')
  onTestFinished(() => void spawnSync('umount', [folder]))
}
