import { memo, type ReactNode, useMemo } from 'react'
import { core } from '#app/bridge/core.ts'
import { ignoresDoubleTap } from '#app/layers/double_taps.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { themeMarketProvider } from '#app/state/markets/theme_and_template_markets.ts'
import { themeColorsProvider } from '#app/theme/list_of_themes/theme_colors.ts'
import { AppTheme } from '#app/theme/scoped_theme/app_theme.tsx'
import { customThemeProvider } from '#app/theme/selected_custom_themes.ts'
import type { MarketTheme } from '#common/records/markets/market_theme.ts'
import type { ThemeColor } from '#common/records/themes/theme_colours_font_and_background.ts'
import { SchemaHelper } from '#common/share_links/theme_and_template_links.ts'
import { S } from '#common/texts/s.ts'
import styles from './market.module.css'
import { confirmAndSendReview } from './submission_review/confirm_and_send_review.ts'

interface Props {
  readonly item: MarketTheme
  readonly isReview: boolean
}

/** A theme of the market, drawn in its own colours. If the theme is unreadable, only its name and author are shown. */
export const ThemeMarketItemView = memo(({ item, isReview }: Props) => {
  const theme = useMemo(() => SchemaHelper.fromThemeSchema(item.content), [item.content])
  const cell = (buttons: ReactNode) => (
    <article className={styles.cell} aria-label={item.name}>
      <div className={styles.card}>
        <span className={styles.name}>{S.themeLabel(item.name)}</span>
        <span className={styles.author}>{S.byAuthor(item.author)}</span>
      </div>
      {buttons}
    </article>
  )
  // Even if a submitted theme is unreadable, a reviewer must be able to reject it.
  if (!theme)
    return cell(
      isReview && (
        <div className={styles.buttons}>
          <ReviewButtons uid={item.uid} />
        </div>
      ),
    )
  return (
    <AppTheme theme={theme}>
      {cell(
        <div className={styles.buttons}>
          {!isReview && <AddOrApplyButton item={item} theme={theme} />}
          <button
            type="button"
            className={styles.secondaryButton}
            onClick={() => void NavigationHelper.goThemePreview(theme)}
          >
            {S.preview}
          </button>
          {isReview && <ReviewButtons uid={item.uid} />}
        </div>,
      )}
    </AppTheme>
  )
})

/** Button that adds a theme of the market to the user's own themes. After that, the same button applies the theme. */
function AddOrApplyButton({ item, theme }: { readonly item: MarketTheme; readonly theme: ThemeColor }) {
  const { uid, name, author } = item
  const installed = useWatch(themeColorsProvider, (themes) => themes.find(({ themeId }) => themeId === uid))
  const own = useNotifier(themeColorsProvider)
  const custom = useNotifier(customThemeProvider)
  const add = async () => {
    const isAdded = await own.addMarketTheme({ ...theme, name: `${name} by ${author}`, themeId: uid })
    if (isAdded) ToastHelper.showToast(S.operationSuccess)
  }
  return (
    <button
      type="button"
      className={styles.mainButton}
      onClick={() => (installed ? custom.enableTheme(installed) : void add())}
      // Ignores the second tap of a double tap. It would apply the theme that the first tap has just added.
      {...ignoresDoubleTap}
    >
      {installed ? S.useAction : S.add}
    </button>
  )
}

function ReviewButtons({ uid }: { readonly uid: string }) {
  const waiting = useNotifier(themeMarketProvider('review'))
  const review = async (pass: boolean) => {
    const isDone = await confirmAndSendReview(pass ? S.reviewApproveConfirm : S.reviewRejectConfirm, () =>
      core.vomoNetwork.updateThemeReviewStatus(uid, pass),
    )
    if (!isDone) return
    ToastHelper.showToast(S.operationSuccess)
    waiting.remove(uid)
  }
  return (
    <>
      <button type="button" className={styles.secondaryButton} onClick={() => void review(true)}>
        {S.approve}
      </button>
      <button type="button" className={styles.secondaryButton} onClick={() => void review(false)}>
        {S.reject}
      </button>
    </>
  )
}
