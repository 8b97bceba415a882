import { build, install } from './setup.mjs'

install()
build()
await import(new URL('../build/core/main.js', import.meta.url).href)
