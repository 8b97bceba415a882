// Brings a fresh clone to the point where the diary can start. It runs before anything is installed, so it uses
// Node.js alone, and does nothing when nothing changed.
import { spawnSync } from 'node:child_process'
import { createHash } from 'node:crypto'
import { existsSync, mkdirSync, readdirSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { join } from 'node:path'

const root = join(import.meta.dirname, '..')

export function install() {
  const [major = 0, minor = 0] = process.versions.node.split('.').map(Number)
  if (major < 20 || (major === 20 && minor < 19)) {
    console.error(`The diary needs Node.js 20.19 or later; this is ${process.version}.`)
    process.exit(1)
  }
  // A compiled package belongs to the Node.js version that it was compiled for.
  const compiledFor = join(root, 'node_modules/.compiled-for')
  if (
    hasPackages() &&
    existsSync(compiledFor) &&
    readFileSync(compiledFor, 'utf8') === process.versions.modules
  ) {
    return
  }
  console.log('Installing what the diary needs. The first time this takes a few minutes.')
  // By the shell, because Windows starts npm in no other way.
  const npm = 'npm ci --include=dev --no-audit --no-fund --loglevel=error'
  const { status } = spawnSync(npm, { cwd: root, stdio: 'inherit', shell: true })
  if (status !== 0) process.exit(1)
  writeFileSync(compiledFor, process.versions.modules)
}

/** npm writes down what it has installed, last of all; what belongs to other systems is missing there. */
function hasPackages() {
  const installed = packagesIn('node_modules/.package-lock.json')
  return Object.entries(packagesIn('package-lock.json')).every(
    ([path, { version, optional }]) => path === '' || optional || installed[path]?.version === version,
  )
}

/** @param {string} file @returns {Record<string, { version?: string, optional?: boolean }>} */
function packagesIn(file) {
  const path = join(root, file)
  return existsSync(path) ? JSON.parse(readFileSync(path, 'utf8')).packages : {}
}

const stamp = join(root, 'build/.built')

/** Answers whether the diary is built as its sources stand. */
export function build() {
  if (isBuilt()) return true
  mkdirSync(join(root, 'build'), { recursive: true })
  // Somebody who starts the diary twice must not build it twice, one over the other.
  const Database = createRequire(import.meta.url)('better-sqlite3')
  const lock = new Database(join(root, 'build/lock.sqlite'), { timeout: 60_000 })
  lock.exec('BEGIN EXCLUSIVE')
  try {
    return isBuilt() || buildAnew()
  } finally {
    lock.close()
  }
}

function buildAnew() {
  const sources = stateOfSources()
  rmSync(stamp, { force: true })
  const { status } = spawnSync(process.execPath, ['tools/build.mjs'], { cwd: root, stdio: 'inherit' })
  if (status === 0) writeFileSync(stamp, sources)
  return status === 0
}

function isBuilt() {
  return existsSync(stamp) && readFileSync(stamp, 'utf8') === stateOfSources()
}

function stateOfSources() {
  const configuration = ['package-lock.json', 'package.json', 'vite.config.ts', 'vite.core.config.ts']
  const state = [...configuration, ...filesBelow('src')].map((file) => {
    const { size, mtimeMs } = statSync(join(root, file))
    return `${file} ${size} ${mtimeMs}`
  })
  return createHash('sha256').update(state.join('\n')).digest('hex')
}

/** @param {string} folder @returns {string[]} */
function filesBelow(folder) {
  return readdirSync(join(root, folder), { withFileTypes: true }).flatMap((entry) => {
    const path = `${folder}/${entry.name}`
    if (entry.isDirectory()) return filesBelow(path)
    return entry.name.includes('.test.') ? [] : [path]
  })
}
