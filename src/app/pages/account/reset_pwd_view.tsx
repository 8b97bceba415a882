/*
 * Resets a password in two steps that share one set of fields: the first asks the server for a
 * code for the typed email, the second sends email, code and new password together. Each step has
 * its own guard against repeated taps, so each button is disabled by its own request. After a
 * successful reset the user chooses whether to leave the form.
 */
import { useState } from 'react'
import { core } from '#app/bridge/core.ts'
import { useLayer } from '#app/layers/layer_context.ts'
import { layers } from '#app/layers/layers.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { acceptedByServerOrToast } from '#app/state/account/accepted_by_server_or_toast.ts'
import { AppButton } from '#app/widgets/buttons/app_button.tsx'
import { PageScaffold } from '#app/widgets/page/page_scaffold.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import { AppUserAvatar } from '#app/widgets/pictures/app_user_avatar.tsx'
import { S } from '#common/texts/s.ts'
import styles from './account.module.css'
import { AccountField } from './account_field.tsx'
import { accountValidators } from './account_validators.ts'
import { usePreventDoubleSubmit } from './use_prevent_double_submit.ts'
import { useValidatedFields } from './use_validated_fields.ts'

/** Form that sets a new account password with a verification code sent by email. */
export function ResetPwdView() {
  const { layer } = useLayer()
  // Becomes true once the server accepts a code request and is not set back here, so the code
  // button then stays disabled while this view is mounted. After a refused request it stays false,
  // and the user can ask again.
  const [isSent, setSent] = useState(false)
  const { texts, check, field } = useValidatedFields(accountValidators)
  const [getVerifyCode, isAsking] = usePreventDoubleSubmit(async () => {
    // Only the email is checked, since code and password are usually still empty at this point.
    // With an invalid email, `&&` stops before the request is created.
    if (check('email') && (await acceptedByServerOrToast(core.vomoNetwork.getVerifyCode(texts.email))))
      setSent(true)
  })
  // This work also waits for the dialog, so `isSending` stays true and the reset button disabled
  // until the dialog is answered.
  const [resetPwd, isSending] = usePreventDoubleSubmit(async () => {
    const { email, code, password } = texts
    if (!check('email', 'code', 'password')) return
    if (!(await acceptedByServerOrToast(core.vomoNetwork.resetPwd(email, code, password)))) return
    const wantsLogin = await NavigationHelper.showWarn({ title: S.resetSuccess, content: S.goLoginNow })
    // Closing this layer uncovers what lies beneath it. If the user declines, the form stays open
    // with its texts.
    if (wantsLogin) layers.close(layer)
  })
  return (
    <PageScaffold appBar={<VomoAppBar title={S.resetPassword} />}>
      <form
        className={styles.form}
        noValidate
        onSubmit={(event) => {
          // Keeps the browser from submitting the form and loading a new page when Enter is
          // pressed.
          event.preventDefault()
          resetPwd()
        }}
      >
        <div className={styles.avatar}>
          <AppUserAvatar size={80} />
        </div>
        <AccountField label={S.email} inputMode="email" autoComplete="username" {...field('email')} />
        <div className={styles.code}>
          <AccountField
            label={S.sixDigitVerificationCode}
            inputMode="numeric"
            autoComplete="one-time-code"
            {...field('code')}
          />
          <AppButton text={S.getVerificationCode} isDisabled={isSent || isAsking} onTap={getVerifyCode} />
        </div>
        <AccountField
          label={S.newPassword}
          type="password"
          autoComplete="new-password"
          {...field('password')}
        />
        <AppButton text={S.reset} isDisabled={isSending} onTap={resetPwd} />
        <button type="submit" hidden />
      </form>
    </PageScaffold>
  )
}
