import { spawnSync } from 'node:child_process'
import { accessSync, constants, existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'

// Names of browser programs. The headless shell comes first: it renders the same pages in half the time.
const names = [
  'chromium-headless-shell',
  'chromium',
  'chromium-browser',
  'google-chrome',
  'google-chrome-stable',
  'chrome',
]

/** Returns the path of a Chromium browser: that of CHROMIUM_PATH, or the first one that is found on the PATH. */
export function findChromium() {
  const chosen = process.env.CHROMIUM_PATH
  if (chosen) return isProgram(chosen) ? chosen : undefined
  const folders = (process.env.PATH ?? '').split(delimiter)
  return names.flatMap((name) => folders.map((folder) => join(folder, name))).find(isProgram)
}

/** @param {string} path */
function isProgram(path) {
  try {
    accessSync(path, constants.X_OK)
    return true
  } catch {
    return false
  }
}

/**
 * Returns the path of a browser for the end-to-end tests. If there is none, installs one when it runs as root on Debian or
 * Ubuntu. Otherwise the process ends with an error.
 */
export function requireChromium() {
  if (!findChromium() && process.getuid?.() === 0 && existsSync('/usr/bin/apt-get')) {
    // Not every Debian release has a package with only the headless shell, so the whole browser is tried next.
    for (const task of [
      'update',
      'install chromium-headless-shell fonts-noto-color-emoji',
      'install chromium',
    ]) {
      if (!findChromium())
        spawnSync('apt-get', ['-y', '-qq', ...task.split(' ')], { stdio: ['ignore', 'ignore', 'inherit'] })
    }
  }
  const path = findChromium()
  if (path) return path
  console.error('The tests need Chromium: install it, or set CHROMIUM_PATH to the program.')
  process.exit(1)
}
