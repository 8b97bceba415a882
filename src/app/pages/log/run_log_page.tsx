import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { runLogProvider } from '#app/state/log/run_log.ts'
import { BarButton } from '#app/widgets/buttons/bar_button.tsx'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { PageScaffold } from '#app/widgets/page/page_scaffold.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import type { RunLogKind } from '#common/logging/run_log_kind.ts'
import { S } from '#common/texts/s.ts'
import styles from './log.module.css'

/** What the latest run has to say, also while it goes on. */
export function RunLogPage({ kind }: { readonly kind: RunLogKind }) {
  const { text, newest } = useWatch(runLogProvider(kind))
  const bar = (
    <VomoAppBar
      title={kind === 'import' ? S.importLogTitle : S.syncLogTitle}
      actions={<BarButton isMain text={S.shareSyncLog} onTap={() => NavigationHelper.goRunLogFiles(kind)} />}
    />
  )
  return (
    <PageScaffold appBar={bar}>
      <div className={styles.newest} role="status">
        <Lines text={newest.trim()} />
      </div>
      <div className={styles.log}>
        <Lines text={text.trimEnd()} />
      </div>
      <AppSafeBottomSpace />
    </PageScaffold>
  )
}

/** What begins a part of a sync. */
const isHead = (line: string): boolean =>
  [S.logRestoreData, S.logRestoreMedia, S.logBackup, S.logBackupData, S.logBackupMedia].some((head) =>
    line.endsWith(head),
  )

/** The sign of each line stands before it, so that the eye finds the next one. */
function Lines({ text }: { readonly text: string }) {
  return text.split('\n').map((line, index) => {
    const [, sign = '', words = line] = /^(\p{Extended_Pictographic}\uFE0F?) *(.*)$/u.exec(line) ?? []
    return (
      // biome-ignore lint/suspicious/noArrayIndexKey: a log only grows at its end
      <p key={index} className={styles.line} data-head={index === 0 || isHead(line)}>
        <span>{sign}</span>
        {/* Long names may break after each of their parts. */}
        <span>{words.replaceAll('_', '_\u200b')}</span>
      </p>
    )
  })
}
