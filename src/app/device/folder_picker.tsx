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

const lastFolder = 'last_picked_folder'

/** A browser tells no page where a folder lies, so the core lists them and the person walks through them here. */
export async function pickFolder(): Promise<string | null> {
  const last = KVHelper.get(lastFolder)
  const start = typeof last === 'string' ? last : undefined
  const view = <FolderPicker start={start} />
  const folder = await NavigationHelper.showBottomDialog<string>(view, { halfScreen: true })
  if (folder) void KVHelper.put(lastFolder, folder)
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
            {folders.map((inner) => (
              <AppListTile
                key={inner.path}
                title={inner.name}
                leading={<FolderIcon size={22} />}
                onTap={() => setPath(inner.path)}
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

/** The folder shown stays until the next one is known. From a folder that is gone it leads home. */
function useFolder(path: string | undefined): Folder | undefined {
  const [folder, setFolder] = useState<Folder>()
  useEffect(() => {
    let isWanted = true
    const show = (next: Folder) => isWanted && setFolder(next)
    core.files
      .listFolders(path)
      .catch(() => core.files.listFolders())
      .then(show)
    return () => {
      isWanted = false
    }
  }, [path])
  return folder
}
