import { spawn } from 'node:child_process'
import { mkdir, readdir, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { build } from 'vite'
import { expect, test } from 'vitest'
import { draftSuffix } from '#core/files/atomic_files.ts'
import { testFolder } from '#core/files/test_folder.ts'
import { KeyValueStore } from './key_value_store.ts'
import { SecretStore } from './secret_store.ts'

/** A program that counts up from the stored number. It prints each number when it is on the disk. */
const counter = `
import { KeyValueStore } from ${JSON.stringify(join(import.meta.dirname, 'key_value_store.ts'))}
import { SecretStore } from ${JSON.stringify(join(import.meta.dirname, 'secret_store.ts'))}
const home = process.argv[2]
const settings = await KeyValueStore.open(home + '/preferences.json', await SecretStore.open(home + '/secrets.json'))
for (let n = settings.get('count') ?? 0; ; n++) {
  settings.put('count', n)
  settings.put('pages', Array(500).fill(String(n)))
  settings.put('web_dav', JSON.stringify({ url: 'https://' + n, user: '', password: String(n) }))
  await settings.flushed()
  process.stdout.write(n + '\\n')
}
`

test('keeps every confirmed value when the core is killed a hundred times', async () => {
  const folder = await testFolder()
  const entry = join(folder, 'counter.ts')
  await writeFile(entry, counter)
  await build({
    configFile: false,
    logLevel: 'error',
    build: {
      ssr: entry,
      outDir: join(folder, 'built'),
      rolldownOptions: { output: { entryFileNames: 'counter.mjs' } },
    },
  })
  const homes = ['1', '2', '3', '4', '5'].map((name) => join(folder, name))
  await Promise.all(homes.map((home) => killRepeatedly(home, join(folder, 'built/counter.mjs'))))
})

async function killRepeatedly(home: string, program: string): Promise<void> {
  await mkdir(home)
  let counted = -1
  for (let round = 0; round < 20; round++) {
    const core = spawn(process.execPath, [program, home], { stdio: ['ignore', 'pipe', 'inherit'] })
    let output = ''
    core.stdout.on('data', (data) => {
      // When the first number is on the disk, the process is killed at a random moment.
      if (output === '') setTimeout(() => core.kill('SIGKILL'), Math.random() * 8)
      output += data
    })
    await new Promise((resolve) => core.once('close', resolve))

    const secrets = await SecretStore.open(join(home, 'secrets.json'))
    const settings = await KeyValueStore.open(join(home, 'preferences.json'), secrets)
    const count = settings.get('count') as number
    expect(count).toBeGreaterThanOrEqual(Math.max(counted, Number(output.trim().split('\n').at(-1))))
    expect(settings.get('pages')).toEqual(Array(500).fill(String(count)))
    // The address and the password must always change together: a server must never get the password of another one.
    const { url, password } = settings.record('web_dav') ?? {}
    expect(url).toBe(`https://${password}`)
    counted = count
  }
  // Each start deletes the unfinished temporary files of the previous one. Those of backup copies don't count, because they
  // come from the stores that this test opens.
  const drafts = (await readdir(home)).filter(
    (name) => name.includes(draftSuffix) && !name.includes('.copy.'),
  )
  expect(drafts.length).toBeLessThanOrEqual(2)
}
