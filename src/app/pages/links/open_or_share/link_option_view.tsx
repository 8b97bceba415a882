import { ClipboardHelper } from '#app/device/clipboard_helper.ts'
import { openInBrowser } from '#app/device/external_link.ts'
import { shareText } from '#app/device/share_text.ts'
import { useLayer } from '#app/layers/layer_context.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { AppListTile } from '#app/widgets/rows/app_list_tile.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { S } from '#common/texts/s.ts'
import styles from './link_option_view.module.css'

/** Sheet with actions for a link that the user has tapped in a text. */
export function LinkOptionView({ address }: { readonly address: string }) {
  const { titleId } = useLayer()
  const row = (title: string, act: (address: string) => unknown) => {
    const tap = () => {
      // The action must run before the sheet closes: browsers open pages and the share dialog only in direct response to a tap.
      void act(address)
      NavigationHelper.pop()
    }
    return <AppListTile title={title} trailing={false} onTap={tap} />
  }
  return (
    <>
      <h2 id={titleId} className={styles.address}>
        {address}
      </h2>
      <AppSection>
        {row(S.open, openInBrowser)}
        {row(S.copyToClipboard, ClipboardHelper.copy)}
        {row(S.share, shareText)}
      </AppSection>
      <AppSafeBottomSpace height={24} />
    </>
  )
}
