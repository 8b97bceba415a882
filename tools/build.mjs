import { build } from 'vite'

// In a process of its own, so that the diary does not go on with the bundler's memory.
await Promise.all([
  build({ configFile: 'vite.config.ts', logLevel: 'warn' }),
  build({ configFile: 'vite.core.config.ts', logLevel: 'warn' }),
])
