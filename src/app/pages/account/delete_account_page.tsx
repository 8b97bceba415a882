/*
 * Deletes an account after two hurdles: a countdown that keeps the button disabled, and a
 * confirmation that names the email address. Only if the server then accepts the request does a
 * success toast appear and the page close.
 */
import { type CSSProperties, useEffect, useState } from 'react'
import { core } from '#app/bridge/core.ts'
import { useLayer } from '#app/layers/layer_context.ts'
import { layers } from '#app/layers/layers.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import styles from '#app/pages/account/account.module.css'
import { usePreventDoubleSubmit } from '#app/pages/account/use_prevent_double_submit.ts'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { acceptedByServerOrToast } from '#app/state/account/accepted_by_server_or_toast.ts'
import { diaryUserStateProvider } from '#app/state/account/diary_user_state.ts'
import { PageScaffold } from '#app/widgets/page/page_scaffold.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import { S } from '#common/texts/s.ts'

/** Seconds that the user has to wait before the account can be deleted. */
const waitSeconds = 10

/** Page that deletes the user's account on the server. The entries on this device stay. */
export function CancelCountPage() {
  const { layer } = useLayer()
  const email = useWatch(diaryUserStateProvider, (user) => user.email)
  const count = useCountdown(waitSeconds)
  const [cancelAccount, isSending] = usePreventDoubleSubmit(async () => {
    const isSure = await NavigationHelper.showWarn({
      title: S.secondaryConfirmation,
      content: S.cancelAccountConfirmContent(email),
      confirm: S.cancelAccountNow,
      isDestructive: true,
    })
    // A refusal and a rejected request both end here with the page still open, so the user can try
    // again without waiting for the countdown anew.
    if (!isSure || !(await acceptedByServerOrToast(core.vomoNetwork.logout()))) return
    ToastHelper.showToast(S.cancelAccountSuccess)
    // Closes the layer of this page by reference, not whichever happens to be on top.
    layers.close(layer)
  })
  // Share of the wait for the styles, one second ahead of the count: 10 gives 0.1 and 1 gives 1,
  // so the value is already full during the last second.
  const progress = { '--passed': (waitSeconds - count + 1) / waitSeconds } as CSSProperties
  return (
    <PageScaffold appBar={<VomoAppBar title={S.deactivateAccount} />}>
      <div className={styles.warning}>
        <h2>{S.actionIrreversible}</h2>
        <p>{S.cancelAccountIrreversibleDesc}</p>
        <h2>{S.permanentlyCanceledCannotLogin}</h2>
        <p>{S.permanentlyCanceledCannotLoginDesc}</p>
        <button
          type="button"
          className={styles.deleteButton}
          style={progress}
          disabled={count > 0 || isSending}
          onClick={() => cancelAccount()}
        >
          {count > 0 ? S.cancelAccountCountdown(count) : S.deactivateAccount}
        </button>
      </div>
    </PageScaffold>
  )
}

function useCountdown(seconds: number): number {
  const [count, setCount] = useState(seconds)
  useEffect(() => {
    // The updater function is needed because the effect runs once and would otherwise keep seeing
    // the first count. At 0 the value stays put, while the interval goes on until the page
    // unmounts.
    const tick = setInterval(() => setCount((before) => Math.max(0, before - 1)), 1000)
    return () => clearInterval(tick)
  }, [])
  return count
}
