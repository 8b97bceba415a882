/*
 * Runs sign-in and registration through one form, with a toggle that decides which request is
 * sent. Submitting checks the fields, compares the two passwords when registering, makes the
 * network call, and closes the form's layer once the server has accepted. Button taps and the
 * Enter key lead to the same guarded function, so a second submit does nothing while one is
 * running. The layer can close during the request, so its state is read again after the wait.
 */
import { useState } from 'react'
import { core } from '#app/bridge/core.ts'
import { useLayer } from '#app/layers/layer_context.ts'
import { layers } from '#app/layers/layers.ts'
import { ScreenReaderTitle } from '#app/layers/screen_reader_title.tsx'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useNotifier } from '#app/providers/provider_scope.tsx'
import { acceptedByServerOrToast } from '#app/state/account/accepted_by_server_or_toast.ts'
import { diaryUserStateProvider } from '#app/state/account/diary_user_state.ts'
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

/**
 * The repeated password has the same rule as the password itself. Whether both are equal is
 * checked on submit, because a rule sees one text at a time.
 */
const rules = {
  email: accountValidators.email,
  password: accountValidators.password,
  again: accountValidators.password,
}

/** Form that signs the user in, or creates an account. */
export function LoginOrRegisterView() {
  const { layer } = useLayer()
  const user = useNotifier(diaryUserStateProvider)
  // Switching the mode keeps what was typed: the texts live in `useValidatedFields`, and the
  // repeated field stays mounted but inert.
  const [isNew, setNew] = useState(false)
  const { texts, check, field } = useValidatedFields(rules)

  const [loginOrRegister, isSending] = usePreventDoubleSubmit(async () => {
    const { email, password, again } = texts
    // The repeated field counts only when registering, so its hidden text can't block a login. The
    // first invalid field in this order shows its error, and nothing is sent.
    if (!check('email', 'password', ...(isNew ? (['again'] as const) : []))) return
    // Both texts are already trimmed here, so "abc " and "abc" count as equal.
    if (isNew && password !== again) return ToastHelper.showToast(S.hintPasswordDifferent)
    const request = isNew
      ? core.vomoNetwork.register(email, password)
      : core.vomoNetwork.loginV2(email, password)
    const isAccepted = await acceptedByServerOrToast(request, (reason) => (layer.isClosed ? '' : reason))
    // The user left the form while the login request was running, so the login is undone.
    if (isAccepted && layer.isClosed) user.clearLoginInfo()
    // A layer that closed during the request must not be closed again, and its user gets no
    // success toast.
    if (!isAccepted || layer.isClosed) return
    ToastHelper.showToast(isNew ? S.registerNow : S.loginNow)
    layers.close(layer)
  })

  return (
    <PageScaffold appBar={<VomoAppBar />}>
      <ScreenReaderTitle text={isNew ? S.register : S.login} />
      <form
        className={styles.form}
        noValidate
        onSubmit={(event) => {
          // Without this, the browser would submit the form itself and load a new page.
          event.preventDefault()
          // Enter arrives here through the hidden submit button, which `isDisabled` on the visible
          // button doesn't cover. The guard in `usePreventDoubleSubmit` does.
          loginOrRegister()
        }}
      >
        <div className={styles.avatar}>
          <AppUserAvatar size={80} />
        </div>
        <AccountField label={S.email} inputMode="email" autoComplete="username" {...field('email')} />
        <AccountField
          label={S.password}
          hint={S.hintPassword}
          type="password"
          autoComplete={isNew ? 'new-password' : 'current-password'}
          {...field('password')}
        />
        <div className={styles.repeatedPassword} data-shown={isNew} inert={!isNew}>
          <AccountField
            label={S.passwordVerify}
            hint={S.hintPasswordMore}
            type="password"
            autoComplete="new-password"
            {...field('again')}
          />
        </div>
        <AppButton text={isNew ? S.register : S.login} isDisabled={isSending} onTap={loginOrRegister} />
        <button type="submit" hidden />
        <p className={styles.other}>
          {(isNew ? S.alreadyHaveAccount : S.noAccountYet).trim()}
          <button type="button" onClick={() => setNew(!isNew)}>
            {isNew ? S.login : S.register}
          </button>
        </p>
        <AppButton look="link" text={S.forgotPassword} onTap={NavigationHelper.goResetPwd} />
        <p className={styles.notice}>{S.accountSyncNotice}</p>
      </form>
    </PageScaffold>
  )
}
