import react from '@vitejs/plugin-react'
import { build } from 'vite'
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { openBrowser, Person } from '../../../test/person.ts'

vi.setConfig({ testTimeout: 30_000, hookTimeout: 30_000 })

let script = ''
let person: Person
let errors: string[]

/** React in development mode, where StrictMode renders everything twice and mounts each new component twice. */
beforeAll(async () => {
  const bundle = await build({
    configFile: false,
    logLevel: 'warn',
    mode: 'development',
    plugins: [react()],
    define: { 'process.env.NODE_ENV': '"development"' },
    build: {
      write: false,
      minify: false,
      lib: { entry: `${import.meta.dirname}/test_page.tsx`, formats: ['iife'], name: 'page' },
    },
  })
  script = [bundle].flat().flatMap((result) => ('output' in result ? result.output[0].code : []))[0] ?? ''
})

beforeEach(async () => {
  errors = []
  person = new Person(await (await openBrowser()).newPage())
  person.page.on('pageerror', (error) => errors.push(error.message))
  await person.page.addScriptTag({ content: script })
  await person.sees('page 0: sunny')
})

afterAll(async () => (await openBrowser()).close())

const count = (what: string) =>
  person.page.evaluate(
    (key) => (window as unknown as { counts: Record<string, number> }).counts[key] ?? 0,
    what,
  )

test('renders a component again only when the selected part changes', async () => {
  const before = await Promise.all(['titles', 'Monday', 'Tuesday'].map(count))
  await person.taps('Monday')
  await person.sees('Monday ★')
  const [titles = 0, monday = 0, tuesday = 0] = before
  expect(await Promise.all(['titles', 'Monday', 'Tuesday'].map(count))).toEqual([titles, monday + 2, tuesday])
})

test('keeps a holder that the next page uses too, and disposes it after the last page', async () => {
  await person.taps('next page')
  await person.sees('page 1: sunny')
  expect([await count('weather built'), await count('weather disposed')]).toEqual([1, 0])
  await person.taps('next page')
  await expect.poll(() => count('weather disposed')).toBe(1)
})

test('removes the component of a removed entry, and shows a failed build in the error boundary', async () => {
  await person.taps('remove')
  await person.sees('too few entries')
  await person.seesNoMore('Tuesday')
  expect(errors).toEqual([])
})
