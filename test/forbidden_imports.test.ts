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
  [
    'app',
    'the core',
    `import { Locator } from '#core/service_locator.ts'\nexport const made = new Locator()`,
  ],
] as const

test.each(wrong)('code in src/%s that uses %s is refused', (side, _, code) => {
  const file = join(root, 'src', side, `wrong_side_${process.pid}.ts`)
  writeFileSync(file, `${code}\n`)
  try {
    const types = spawnSync('npx', ['tsc', '-p', `src/${side}`], { cwd: root, encoding: 'utf8' })
    const lint = spawnSync('npx', ['biome', 'lint', file], { cwd: root, encoding: 'utf8' })
    expect(types.stdout + lint.stderr).toContain('wrong_side')
    expect(types.status === 0 && lint.status === 0).toBe(false)
  } finally {
    rmSync(file)
  }
})
