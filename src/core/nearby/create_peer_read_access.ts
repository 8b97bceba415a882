import { mkdtemp } from 'node:fs/promises'
import { join, normalize } from 'node:path'
import { type AllowedPaths, isWithin } from '#core/files/allowed_paths.ts'
import { draftSuffix } from '#core/files/atomic_files.ts'
import type { DataFolders } from '#core/files/data_folders.ts'
import { listFilesRecursively } from '#core/sync/remote/local_folder/list_files_recursively.ts'
import type { DiarySyncLocalDataController } from '#core/sync/this_device_data.ts'
import type { PeerReadAccess } from './peer_request.ts'

interface Parts {
  readonly folders: DataFolders
  readonly allowed: AllowedPaths
  readonly local: DiarySyncLocalDataController
}

/** Gives the paired device access to a snapshot of the entries and to the media files. */
export function createPeerReadAccess({ folders: { imageFolder }, allowed, local }: Parts): PeerReadAccess {
  return {
    async pack(password) {
      const path = join(await mkdtemp(join(await local.getLocalSyncCacheDir(), 'peer-')), 'db.zip')
      await local.packForPeer(path, password)
      return path
    },
    async files() {
      const files = await listFilesRecursively({ dir: imageFolder, except: '' })
      return files.filter(({ name }) => !name.endsWith(draftSuffix))
    },
    async fileOf(path) {
      const file = normalize(path)
      if (file === imageFolder || !isWithin(imageFolder, file)) return
      // A symbolic link may point to a file outside the app's folders, which the paired device must not read.
      return allowed.resolve(file).catch(() => undefined)
    },
  }
}
