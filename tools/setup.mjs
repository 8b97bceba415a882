// Brings a fresh clone to the point where the diary can start. It runs before anything is installed, so it uses
// Node.js alone, and does nothing when nothing changed.
import { spawnSync } from 'node:child_process'
import { createHash } from 'node:crypto'
import { existsSync, readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'

const root = join(import.meta.dirname, '..')

/** @param {string} command @param {string[]} args */
function run(command, args) {
  const { status, error } = spawnSync(command, args, { cwd: root, stdio: 'inherit' })
  if (error) throw error
  if (status !== 0) process.exit(status ?? 1)
}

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
  const npm = process.platform === 'win32' ? 'npm.cmd' : 'npm'
  run(npm, ['ci', '--include=dev', '--no-audit', '--no-fund', '--loglevel=error'])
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

export function build() {
  const sources = ['package.json', 'vite.config.ts', 'vite.core.config.ts', ...filesBelow('src')]
  const state = sources.map((file) => {
    const { size, mtimeMs } = statSync(join(root, file))
    return `${file} ${size} ${mtimeMs}`
  })
  const wanted = createHash('sha256').update(state.join('\n')).digest('hex')
  const stamp = join(root, 'build/.built')
  if (existsSync(stamp) && readFileSync(stamp, 'utf8') === wanted) return
  run(process.execPath, [join(root, 'tools/build.mjs')])
  writeFileSync(stamp, wanted)
}

/** @param {string} folder @returns {string[]} */
function filesBelow(folder) {
  return readdirSync(join(root, folder), { withFileTypes: true }).flatMap((entry) => {
    const path = `${folder}/${entry.name}`
    if (entry.isDirectory()) return filesBelow(path)
    return entry.name.includes('.test.') ? [] : [path]
  })
}
