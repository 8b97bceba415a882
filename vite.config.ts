import react from '@vitejs/plugin-react'
import { defineConfig } from 'vite'
import { appIcon } from './tools/icon/app_icon.ts'
import { moodPictures } from './tools/moods/mood_pictures.ts'
import { examplePictures } from './tools/sample/example_pictures.ts'

/** Bundles the page into a single script, so that every screen can also be opened for the first time while the core is stopped. */
export default defineConfig({
  root: 'src/app',
  base: '/',
  plugins: [react(), moodPictures(), examplePictures(), appIcon()],
  build: {
    outDir: '../../build/app',
    emptyOutDir: true,
    target: 'es2023',
    chunkSizeWarningLimit: 10_000,
    assetsInlineLimit: 2048,
    rolldownOptions: { output: { codeSplitting: false }, checks: { pluginTimings: false } },
  },
})
