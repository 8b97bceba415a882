import { ArticleIcon } from '@phosphor-icons/react/Article'
import type { ReactNode } from 'react'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { exportStateProvider } from '#app/state/export/export_state.ts'
import { AppButton } from '#app/widgets/buttons/app_button.tsx'
import { PageScaffold } from '#app/widgets/page/page_scaffold.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import { AppListTile } from '#app/widgets/rows/app_list_tile.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { fileNameOf } from '#common/files/file_name_of.ts'
import { S } from '#common/texts/s.ts'
import styles from './export.module.css'
import { shareOrSaveArchive } from './share_or_save_archive.ts'

interface Props {
  readonly title: string
  readonly actions?: ReactNode
  /** Text of the export button. */
  readonly button: string
  readonly onExport: () => void
  readonly children: ReactNode
}

/** Layout of both export pages: options that scroll, and the export button below them. */
export function ExportPageLayout({ title, actions, button, onExport, children }: Props) {
  const isEmpty = useWatch(exportStateProvider, ({ count }) => count === 0)
  return (
    <PageScaffold appBar={<VomoAppBar title={title} actions={actions} />} scrollsItself>
      <div className={styles.choices}>{children}</div>
      <div className={styles.bottom}>
        <AppButton size="large" text={button} isDisabled={isEmpty} onTap={onExport} />
      </div>
    </PageScaffold>
  )
}

/** Shows the number of entries that will be exported. */
export function ExportEntryCount({ hint }: { readonly hint?: string }) {
  const count = useWatch(exportStateProvider, ({ count }) => count)
  return (
    <AppSection>
      <div className={styles.count}>
        <ArticleIcon size={22} />
        <p>
          {S.totalDiary(count)}
          {hint !== undefined && <small>{hint}</small>}
        </p>
      </div>
    </AppSection>
  )
}

/** Shows the newest export archive, with a button to share or save it. The button is disabled if there is no archive. */
export function LatestExport({ caption }: { readonly caption: string }) {
  const path = useWatch(exportStateProvider, ({ exportPath }) => exportPath)
  const view = (
    <AppButton
      size="small"
      look="secondary"
      text={S.view}
      isDisabled={path === ''}
      onTap={() => void shareOrSaveArchive(path)}
    />
  )
  return (
    <AppSection header={caption}>
      <AppListTile title={S.exportResult} subtitle={fileNameOf(path)} trailing={view} />
    </AppSection>
  )
}
