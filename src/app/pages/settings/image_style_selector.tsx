/*
 * Offers two layouts and closes with the tapped one as its result, 'calvorin' or 'grid'. Nothing
 * is stored here. The image settings compare imageStyle with the literal 'grid', so that string
 * has to stay the same in both places.
 */
import { ScreenReaderTitle } from '#app/layers/screen_reader_title.tsx'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { AppListTile } from '#app/widgets/rows/app_list_tile.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { S } from '#common/texts/s.ts'

/** Asks how the pictures of an entry are arranged on the entry's card. */
export function ImageStyleSelector() {
  // The layout in use is neither read nor marked.
  return (
    <>
      <ScreenReaderTitle text={S.imageLayout} />
      <AppSection header={S.imageLayout}>
        <AppListTile
          title={S.personalized}
          subtitle={S.personalizedImageLayoutDesc}
          trailing={false}
          onTap={() => NavigationHelper.pop('calvorin')}
        />
        <AppListTile title={S.pureGrid} trailing={false} onTap={() => NavigationHelper.pop('grid')} />
      </AppSection>
      <AppSafeBottomSpace />
    </>
  )
}
