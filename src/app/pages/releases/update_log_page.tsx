/*
 * Renders the release notes of the app in the language of the user, one tappable block for each
 * release. The releases appear in the order of the chosen list, as nothing is sorted here. From a
 * block the user can copy the notes or go on to the page that turns them into a picture. The
 * button in the app bar offers an account name to copy.
 */
import { ClipboardHelper } from '#app/device/clipboard_helper.ts'
import { useLanguage } from '#app/layers/language.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { AppBarTextButton } from '#app/widgets/buttons/app_bar_text_button.tsx'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { PageScaffold } from '#app/widgets/page/page_scaffold.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import { useTaps } from '#app/widgets/use_taps.ts'
import { chineseUpdateLogs, enLogs, UpdateLog } from '#common/releases/update_log.ts'
import { publisherDetails } from '#common/texts/publisher_details.ts'
import { S } from '#common/texts/s.ts'
import styles from './releases.module.css'

/** Page that lists the changes in each release of the app, newest first. */
export function UpdateLogPage() {
  // Each language has its own list of releases. Any language other than Chinese gets the English
  // one.
  const releases = useLanguage() === 'zh' ? chineseUpdateLogs : enLogs
  return (
    <PageScaffold
      isPaper
      appBar={
        <VomoAppBar
          title={S.updateLog}
          actions={
            <AppBarTextButton isMain text={S.checkUpdateLogDetail} onTap={() => void offerAccountName()} />
          }
        />
      }
    >
      {releases.map((log) => (
        <Version key={log.version} log={log} />
      ))}
      <AppSafeBottomSpace />
    </PageScaffold>
  )
}

/**
 * Explains in a dialog what will be copied, and touches the clipboard only after the user has
 * confirmed.
 */
async function offerAccountName(): Promise<void> {
  const isWanted = await NavigationHelper.showWarn({
    title: S.tip,
    content: S.copyWeChatSubscriptionAccountsHint,
    confirm: S.copyWeChatSubscriptionAccounts,
  })
  if (isWanted) await ClipboardHelper.copy(publisherDetails.weChatAccount)
}

/** Notes of one app release. A tap copies their text. A double tap or long press opens them as a picture. */
function Version({ log }: { readonly log: UpdateLog }) {
  const share = () => void NavigationHelper.goUpdateLogShare(log)
  // Double tap and long press share one handler, so both lead to the same page.
  const taps = useTaps({
    onTap: () => void ClipboardHelper.copy(UpdateLog.versionCopy(log)),
    onDoubleTap: share,
    onLongPress: share,
  })
  // The whole release is a single button, so its content is built from spans, not from headings
  // and lists. The sections are flattened into lines that each repeat the sign and title: a
  // section with three lines gives three rows, and one without lines gives none. A line's text is
  // its key among all lines of the release.
  return (
    <button type="button" className={styles.release} {...taps}>
      <span className={styles.version}>{log.version}</span>
      <time className={styles.date}>{log.date}</time>
      {UpdateLog.sections(log).flatMap(({ sign, title, lines }) =>
        lines.map((line) => (
          <span key={line} className={styles.change}>
            <span className={styles.sign}>·{sign}</span>
            <span>
              <span className={styles.kind}>{title}: </span>
              {line}
            </span>
          </span>
        )),
      )}
    </button>
  )
}
