/*
 * Offers three ways to answer and takes no callbacks: a tap hands the row's `ImageSource` to
 * `layers.pop`. Doing without a picture is an answer too, with the value 'none'.
 */
import type { Icon } from '@phosphor-icons/react'
import { ImageIcon } from '@phosphor-icons/react/Image'
import { LinkIcon } from '@phosphor-icons/react/Link'
import { ProhibitIcon } from '@phosphor-icons/react/Prohibit'
import { layers } from '#app/layers/layers.ts'
import type { ImageSource } from '#app/navigation/dialogs.ts'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { AppListTile } from '#app/widgets/rows/app_list_tile.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { S } from '#common/texts/s.ts'

/** Sheet that asks the user where a picture should come from, for example the album. The result is an `ImageSource`. */
export function ImageFromAlbumOrLinkSheet() {
  // `trailing` must be false and not left out: `AppListTile` falls back to its arrow with `??`,
  // which replaces only null and undefined, whereas false stays and draws nothing.
  const row = (title: string, RowIcon: Icon, source: ImageSource) => (
    <AppListTile
      title={title}
      leading={<RowIcon size={22} />}
      trailing={false}
      onTap={() => layers.pop(source)}
    />
  )
  return (
    <>
      <AppSection>
        {row(S.pickFromAlbum, ImageIcon, 'album')}
        {row(S.inputLink, LinkIcon, 'link')}
        {row(S.doNotUseImage, ProhibitIcon, 'none')}
      </AppSection>
      <AppSafeBottomSpace height={8} />
    </>
  )
}
