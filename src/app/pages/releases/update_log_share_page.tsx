/*
 * Lays out one release's notes as an article and exports that element as an image. The ref on the
 * screenshot container links the two: the save and share buttons supply an export function, and
 * `send` calls it with the container's element. The app bar and its buttons lie outside that
 * element, so they aren't part of the picture. Publishing doesn't use the picture, but sends the
 * notes as data through `core`.
 */
import { CloudArrowUpIcon } from '@phosphor-icons/react/CloudArrowUp'
import { Fragment, useRef } from 'react'
import { core } from '#app/bridge/core.ts'
import { AppHelper } from '#app/bridge/device_facts.ts'
import { type ImageExport, SaveOrShareButtons } from '#app/device/save_or_share_buttons.tsx'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { withLoadingCover } from '#app/layers/with_loading_cover.ts'
import { useCanReviewMarketSubmissions } from '#app/state/account/use_can_review_market_submissions.ts'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { PageScaffold } from '#app/widgets/page/page_scaffold.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import { ScrollableScreenshotContainer } from '#app/widgets/shared_picture/scrollable_screenshot_container.tsx'
import { localizedErrorText } from '#common/errors/localized_error_text.ts'
import { UpdateLog } from '#common/releases/update_log.ts'
import { S } from '#common/texts/s.ts'
import styles from './releases.module.css'

/**
 * Shows the notes of one app release as a picture that can be saved or shared. The app's developers can also publish the notes
 * from here.
 */
export function UpdateLogSharePage({ log }: { readonly log: UpdateLog }) {
  const picture = useRef<HTMLDivElement>(null)
  // Decides whether the publish button is drawn. Saving and sharing are there for everyone.
  const isDeveloper = useCanReviewMarketSubmissions()
  // The ref is null until the container is mounted, and then nothing is exported.
  const send = (exportImage: ImageExport) => void (picture.current && exportImage(picture.current))
  return (
    <PageScaffold
      scrollsItself
      appBar={
        <VomoAppBar
          title={S.updateLog}
          actions={
            <>
              {isDeveloper && (
                <IconButton label={S.publish} onTap={() => void publish(log)}>
                  <CloudArrowUpIcon size={22} />
                </IconButton>
              )}
              <SaveOrShareButtons onChosen={send} />
            </>
          }
        />
      }
    >
      <ScrollableScreenshotContainer ref={picture} inset={16}>
        <article className={styles.picture}>
          <h2 className={styles.heading}>
            {S.appName} {log.version}
          </h2>
          <time className={styles.date}>{log.date}</time>
          <div className={styles.notes}>
            {UpdateLog.sections(log).map(({ sign, title, lines }) => (
              <Fragment key={title}>
                <h3 className={styles.title}>
                  <span>{sign}</span>
                  {title}
                </h3>
                <ul>
                  {lines.map((line) => (
                    <li key={line}>{line}</li>
                  ))}
                </ul>
              </Fragment>
            ))}
          </div>
          <p className={styles.hint}>{S.versionDetailHint}</p>
        </article>
      </ScrollableScreenshotContainer>
    </PageScaffold>
  )
}

/**
 * Publishes the release notes only if they are those of the running app version. Otherwise users could read about a version
 * that isn't released yet.
 */
async function publish(log: UpdateLog): Promise<void> {
  // The facts are read at the moment of the tap, because they can be set after the app has
  // started.
  const { versionName, verCode } = AppHelper.facts
  // The version in the notes carries a prefix that the version name lacks: with the name "2.1.0"
  // only notes headed "Version 2.1.0" pass. An empty name is refused before the comparison.
  if (versionName === '' || log.version !== `Version ${versionName}`) {
    return ToastHelper.showToast(S.publishCurrentVersionOnly)
  }
  const detail = UpdateLog.getVersionDetail(log)
  try {
    // `version` takes the version code, while `versionName` takes the name without the prefix.
    const release = { version: verCode, versionName, detail }
    const { code, msg } = await withLoadingCover(S.publishing, () =>
      core.vomoNetwork.updateAppVersion(release),
    )
    // A call can also fail without throwing, by answering with a code other than 200. Its message
    // is then shown, or a general text if the message is empty.
    ToastHelper.showToast(code === 200 ? S.publishSuccess : S.publishFailedWithError(msg || S.unknownError))
  } catch (error) {
    // Errors thrown by the call end here as a toast, which matters because the button doesn't wait
    // for the returned promise.
    ToastHelper.showToast(S.publishFailedWithError(localizedErrorText(error)))
  }
}
