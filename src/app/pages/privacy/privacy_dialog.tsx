import { closeApplication } from '#app/bridge/connection.ts'
import { core } from '#app/bridge/core.ts'
import { AppHelper } from '#app/bridge/device_facts.ts'
import { retryCallInBackground } from '#app/bridge/retry_call.ts'
import { openHelpDocument } from '#app/device/open_help_document.ts'
import { useLanguage } from '#app/layers/language.ts'
import { useLayer, usePopGuard } from '#app/layers/layer_context.ts'
import { layers } from '#app/layers/layers.ts'
import { useNotifier } from '#app/providers/provider_scope.tsx'
import { appVersionProvider } from '#app/state/account/newest_release.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import { AppButton } from '#app/widgets/buttons/app_button.tsx'
import { S } from '#common/texts/s.ts'
import styles from './privacy_dialog.module.css'

const preventClose = () => false

/**
 * Asks the user to agree to the privacy policy. Only after that the app reads facts about the device and looks for new
 * versions. If the user disagrees, the app closes.
 */
export function PrivacyDialog() {
  const { layer, titleId } = useLayer()
  const config = useNotifier(diaryConfigStateProvider)
  const appVersion = useNotifier(appVersionProvider)
  // The parts of the sentence need spaces between them in English, but not in Chinese.
  const space = useLanguage() === 'en' ? ' ' : ''
  usePopGuard(preventClose)

  const agree = () => {
    config.setAgreePrivacy()
    const startAllowedWork = async () => {
      AppHelper.setFacts(await retryCallInBackground(() => core.device.initPrivacy()))
      await appVersion.refresh()
    }
    void startAllowedWork()
    layers.close(layer)
  }
  return (
    <div className={styles.notice}>
      <h2 id={titleId} className={styles.title}>
        {S.privacyPolicyPromptTitle}
      </h2>
      <p>
        {S.privacyPolicyPromptIntroPrefix}
        {space}
        <PolicyLink />
        {space}
        {S.privacyPolicyPromptIntroMiddle}
        {space}
        <PolicyLink />
      </p>
      <div className={styles.buttons}>
        <AppButton look="secondary" text={S.disagreeAndExit} onTap={closeApplication} />
        <AppButton text={S.agreeAndContinue} onTap={agree} />
      </div>
    </div>
  )
}

function PolicyLink() {
  return (
    <button type="button" className={styles.link} onClick={() => openHelpDocument('privacyPolicy')}>
      {S.privacyPolicyLinkLabel}
    </button>
  )
}
