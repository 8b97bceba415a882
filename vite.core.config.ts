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
        backup_worker: 'src/core/db/backup_worker.js',
        bulk_insert_worker: 'src/core/db/bulk_insert_worker.js',
        checkpoint_worker: 'src/core/db/checkpoint_worker.js',
        heic_worker: 'src/core/pictures/heic_worker.js',
        integrity_check_worker: 'src/core/db/rescue/integrity_check_worker.js',
        listing_worker: 'src/core/sync/remote/local_folder/listing_worker.js',
        svg_process: 'src/core/pictures/svg_process.js',
        towns_worker: 'src/core/places/towns_worker.js',
        archive_worker: 'src/core/import/archive/archive_worker.js',
      },
    },
  },
})
