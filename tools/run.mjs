// Builds the diary and then runs a tool that is written in TypeScript: node tools/run.mjs tools/take_screenshots.ts …
import { build, install } from './setup.mjs'

install()
if (!build()) process.exit(1)
const { runnerImport } = await import('vite')
const [, , file = ''] = process.argv
const { module } = await runnerImport(file, { logLevel: 'error' })
await module.run(process.argv.slice(3))
