import { defineConfig } from 'vite'

/**
 * Bundles the core and its worker threads together with their packages, because loading hundreds of single files would delay
 * each start on a phone by a second. Native packages can't be bundled.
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
