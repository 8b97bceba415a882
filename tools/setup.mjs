// Installs and builds what the diary needs to start, and does nothing if nothing has changed. It runs before any package is
// installed, so it can only use Node.js itself.
import { spawnSync } from 'node:child_process'
import { createHash } from 'node:crypto'
import { existsSync, readdirSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { withFileLock } from './with_file_lock.mjs'

const root = join(import.meta.dirname, '..')

const lock = join(root, 'build/.setup')

export function install() {
  const [major = 0, minor = 0] = process.versions.node.split('.').map(Number)
  if (major < 20 || (major === 20 && minor < 19)) {
    console.error(`The diary needs Node.js 20.19 or later; this is ${process.version}.`)
    process.exit(1)
  }
  if (isInstalled()) return
  console.log('Installing what the diary needs. The first time this takes a few minutes.')
  if (withFileLock(lock, () => isInstalled() || installPackages())) return
  console.error('Not everything could be installed. Is this computer online?')
  process.exit(1)
}

// File with the version of Node.js's native interface for which the native packages were compiled. They work with no other
// version.
const compiledFor = join(root, 'node_modules/.compiled-for')

function isInstalled() {
  return (
    hasPackages() && existsSync(compiledFor) && readFileSync(compiledFor, 'utf8') === process.versions.modules
  )
}

function installPackages() {
  // Starts npm through the shell, because Windows can't start it in any other way.
  const npm = 'npm ci --include=dev --no-audit --no-fund --loglevel=error'
  const { status } = spawnSync(npm, { cwd: root, stdio: 'inherit', shell: true })
  if (status === 0) writeFileSync(compiledFor, process.versions.modules)
  return status === 0
}

/**
 * Whether all packages are installed. npm writes its own list of them last, after the packages. Optional packages may be
 * missing there, because they are for other systems.
 */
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

const buildStamp = join(root, 'build/.built')

/** Builds the diary if its sources have changed. Returns whether the build is up to date. */
export function build() {
  return isBuilt() || withFileLock(lock, () => isBuilt() || runBuild())
}

function runBuild() {
  const sources = hashSources()
  rmSync(buildStamp, { force: true })
  const { status } = spawnSync(process.execPath, ['tools/build.mjs'], { cwd: root, stdio: 'inherit' })
  if (status === 0) writeFileSync(buildStamp, sources)
  return status === 0
}

function isBuilt() {
  return existsSync(buildStamp) && readFileSync(buildStamp, 'utf8') === hashSources()
}

function hashSources() {
  const configuration = [
    'package-lock.json',
    'package.json',
    'services.json',
    'vite.config.ts',
    'vite.core.config.ts',
  ]
  // The build also draws some of the page's pictures from the folders in `tools`.
  const folders = ['src', 'tools/moods', 'tools/sample'].flatMap(filesBelow)
  const state = [...configuration, ...folders].map((file) => {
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
