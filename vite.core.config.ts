import { defineConfig } from 'vite'

/**
 * The core, and what runs in its workers, with the packages in it: one by one their hundreds of files make a phone wait
 * for a second at every start. What is compiled for the machine stays outside.
 */
export default defineConfig({
  ssr: { noExternal: true, external: ['better-sqlite3', 'sharp'] },
  build: {
    ssr: true,
    outDir: 'build/core',
    emptyOutDir: true,
    target: 'node20',
    sourcemap: true,
    rolldownOptions: {
      input: {
        main: 'src/core/main.ts',
        add_worker: 'src/core/db/add_worker.js',
        check_worker: 'src/core/db/rescue/check_worker.js',
        copy_worker: 'src/core/db/copy_worker.js',
        heic_worker: 'src/core/pictures/heic_worker.js',
        listing_worker: 'src/core/sync/remote/listing_worker.js',
        towns_worker: 'src/core/places/towns_worker.js',
        write_back_worker: 'src/core/db/write_back_worker.js',
        archive_worker: 'src/core/import/archive/archive_worker.js',
      },
    },
  },
})
