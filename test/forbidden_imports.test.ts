import { spawnSync } from 'node:child_process'
import { rmSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { expect, test } from 'vitest'

const root = join(import.meta.dirname, '..')

const wrong = [
  ['common', 'the page', `export const width = document.body.clientWidth`],
  ['common', 'Node.js', `import { readFileSync } from 'node:fs'\nexport const read = readFileSync`],
  ['core', 'the page', `export const width = document.body.clientWidth`],
  ['app', 'Node.js', `import { readFileSync } from 'node:fs'\nexport const read = readFileSync`],
  ['app', 'the core', `export { ServiceLocator } from '#core/service_locator.ts'`],
] as const

test.each(wrong)('code in src/%s that uses %s is refused', (side, _, code) => {
  const folder = join(root, 'src', side)
  const file = join(folder, `wrong_side_${process.pid}.ts`)
  const config = join(folder, `tsconfig.wrong_side_${process.pid}.json`)
  writeFileSync(file, `${code}\n`)
  writeFileSync(config, JSON.stringify({ extends: './tsconfig.json', include: [], files: [file] }))
  try {
    const types = spawnSync('npx', ['tsc', '-p', config], { cwd: root, encoding: 'utf8' })
    const lint = spawnSync('npx', ['biome', 'lint', file], { cwd: root, encoding: 'utf8' })
    expect(types.stdout + lint.stderr).toContain('wrong_side')
    expect(types.status === 0 && lint.status === 0).toBe(false)
  } finally {
    rmSync(file)
    rmSync(config)
  }
})
