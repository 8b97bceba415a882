import { ArrowUpIcon } from '@phosphor-icons/react/ArrowUp'
import { FolderIcon } from '@phosphor-icons/react/Folder'
import { useEffect, useState } from 'react'
import { core } from '#app/bridge/core.ts'
import { KVHelper } from '#app/bridge/kv_helper.ts'
import { useLayer } from '#app/layers/layer_context.ts'
import { layers } from '#app/layers/layers.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { AppListTile } from '#app/widgets/rows/app_list_tile.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { S } from '#common/texts/s.ts'
import styles from './folder_picker.module.css'

type Folder = Awaited<ReturnType<typeof core.files.listFolders>>

const lastFolderKey = 'last_picked_folder'

/**
 * Lets the user choose a folder. Browsers don't tell a page the path of a folder, so the core lists the folders for this sheet.
 */
export async function pickFolder(): Promise<string | null> {
  const last = KVHelper.get(lastFolderKey)
  const start = typeof last === 'string' ? last : undefined
  const view = <FolderPicker start={start} />
  const folder = await NavigationHelper.showBottomDialog<string>(view, { halfScreen: true })
  if (folder) void KVHelper.put(lastFolderKey, folder)
  return folder
}

function FolderPicker({ start }: { readonly start: string | undefined }) {
  const { titleId } = useLayer()
  const [path, setPath] = useState(start)
  const folder = useFolder(path)
  if (!folder) return null
  const { name, parent, folders, readable } = folder
  return (
    <div className={styles.picker}>
      <header className={styles.bar}>
        {parent !== null && (
          <IconButton label={S.folderAbove} isStep onTap={() => setPath(parent)}>
            <ArrowUpIcon size={22} />
          </IconButton>
        )}
        <h2 id={titleId} className={styles.name} aria-live="polite">
          {name}
        </h2>
      </header>
      <div key={folder.path} className={styles.folders}>
        {folders.length > 0 ? (
          <AppSection>
            {folders.map((subfolder) => (
              <AppListTile
                key={subfolder.path}
                title={subfolder.name}
                leading={<FolderIcon size={22} />}
                onTap={() => setPath(subfolder.path)}
              />
            ))}
          </AppSection>
        ) : (
          <p className={styles.empty}>{readable ? S.noFoldersHere : S.folderClosed}</p>
        )}
      </div>
      <button
        type="button"
        className={styles.choose}
        disabled={!readable}
        onClick={() => layers.pop(folder.path)}
      >
        {S.chooseThisFolder}
      </button>
    </div>
  )
}

/**
 * Returns the folder at this path. The previous folder stays until the new one is loaded. If the folder no longer exists, the
 * user's home folder is opened.
 */
function useFolder(path: string | undefined): Folder | undefined {
  const [folder, setFolder] = useState<Folder>()
  useEffect(() => {
    let isCurrent = true
    const show = (next: Folder) => isCurrent && setFolder(next)
    core.files
      .listFolders(path)
      .catch(() => core.files.listFolders())
      .then(show)
    return () => {
      isCurrent = false
    }
  }, [path])
  return folder
}
