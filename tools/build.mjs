import { build } from 'vite'

// Builds the page and the core. Runs in a separate process, so that the memory of the bundler is free again when the diary
// starts.
await Promise.all([
  build({ configFile: 'vite.config.ts', logLevel: 'warn' }),
  build({ configFile: 'vite.core.config.ts', logLevel: 'warn' }),
])
