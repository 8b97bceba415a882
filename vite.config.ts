import react from '@vitejs/plugin-react'
import { defineConfig } from 'vite'
import { appIconPlugin } from './tools/icon/app_icon_plugin.ts'
import { moodPicturesPlugin } from './tools/moods/mood_pictures_plugin.ts'
import { settingsPreviewPhotosPlugin } from './tools/sample/settings_preview_photos_plugin.ts'

/**
 * Bundles the page into a single script, so that every screen can also be opened for the first time while the core is stopped.
 */
export default defineConfig({
  root: 'src/app',
  base: '/',
  plugins: [react(), moodPicturesPlugin(), settingsPreviewPhotosPlugin(), appIconPlugin()],
  build: {
    outDir: '../../build/app',
    emptyOutDir: true,
    target: 'es2023',
    chunkSizeWarningLimit: 10_000,
    assetsInlineLimit: 2048,
    rolldownOptions: { output: { codeSplitting: false }, checks: { pluginTimings: false } },
  },
})
