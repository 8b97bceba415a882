import react from '@vitejs/plugin-react'
import { defineConfig } from 'vite'
import { appIcon } from './tools/icon/app_icon.ts'
import { moodPictures } from './tools/moods/mood_pictures.ts'
import { examplePictures } from './tools/sample/example_pictures.ts'

/** The page. It is one script: a page of the diary that was never opened still opens while the core is away. */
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
