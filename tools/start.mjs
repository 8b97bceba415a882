/*
 * Installs, builds, then imports the core, which exists only once built.
 */
import { build, install } from './setup.mjs'

install()
if (!build()) process.exit(1)
await import(new URL('../build/core/main.js', import.meta.url).href)
