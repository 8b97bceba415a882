/*
 * Combines the tab choice, which is local to the page, with layout, grouping and filter, which
 * come from shared providers that the app bar and the filter sheet change. Each `AlbumView`
 * watches those providers, takes the filtered media of its own tab, and passes them to the grid or
 * the masonry list. A tapped medium comes back through `open`, which hands the whole filtered list
 * on together with it.
 */
import { FunnelSimpleIcon } from '@phosphor-icons/react/FunnelSimple'
import { SquaresFourIcon } from '@phosphor-icons/react/SquaresFour'
import { useCallback, useState } from 'react'
import { ScreenReaderTitle } from '#app/layers/screen_reader_title.tsx'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { type AppMedia, albumProvider } from '#app/state/album/album.ts'
import { albumFilterStateProvider, filteredAlbumProvider } from '#app/state/album/album_filter.ts'
import { albumConfigProvider, albumTypeProvider } from '#app/state/album/album_layout_and_settings.ts'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { PhotoAlbumPlaceholder } from '#app/widgets/empty_page_drawings/photo_album_placeholder.tsx'
import { QueryView } from '#app/widgets/feedback/query_view.tsx'
import { PageScaffold } from '#app/widgets/page/page_scaffold.tsx'
import { TabPages } from '#app/widgets/page/tab_pages.tsx'
import { VomoTabBar } from '#app/widgets/page/tabs_within_page.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import type { AlbumTabType } from '#common/records/media/album_entry.ts'
import { S } from '#common/texts/s.ts'
import { AlbumFilterView } from './album_filter_view.tsx'
import { AlbumGrid } from './album_grid.tsx'
import { AlbumFlowListView } from './masonry/album_flow_list_view.tsx'
import { MasonryIcon } from './masonry/masonry_icon.tsx'
import { openAlbumMedia } from './open_album_media.tsx'

/**
 * The position in this list is the tab index. The labels given to `VomoTabBar` have to be in the
 * same order, or a label would show the wrong album.
 */
const tabs: readonly AlbumTabType[] = ['diary', 'comment']

/** Album with all media of entries and of comments, as a grid or a masonry layout. */
export function AlbumPage() {
  // Shared by the tab bar and the pages, so a tap on a label and a change reported by `TabPages`
  // keep both in step.
  const [selected, select] = useState(0)
  const layout = useWatch(albumTypeProvider)
  const albumType = useNotifier(albumTypeProvider)
  // An index without a tab falls back to entries. The filter sheet receives this value, so its tag
  // selection is for the album in view.
  const tab = tabs[selected] ?? 'diary'
  const bar = (
    <>
      <ScreenReaderTitle text={S.photoAlbum} />
      <VomoAppBar
        actions={
          <>
            <IconButton
              label={S.filter}
              onTap={() =>
                void NavigationHelper.showBottomDialog(<AlbumFilterView tab={tab} />, {
                  showDragHandle: true,
                })
              }
            >
              <FunnelSimpleIcon size={24} />
            </IconButton>
            <IconButton label={S.imageLayout} onTap={() => albumType.switchLayout()}>
              {layout === 'grid' ? <SquaresFourIcon size={23} /> : <MasonryIcon size={23} />}
            </IconButton>
          </>
        }
      />
      <VomoTabBar tabs={[S.diaryAlbum, S.commentAlbum]} selected={selected} onSelect={select} />
    </>
  )
  return (
    <PageScaffold appBar={bar} scrollsItself holdsCards>
      <TabPages
        pages={tabs.map((each) => <AlbumView key={each} tab={each} />)}
        selected={selected}
        onSelect={select}
      />
    </PageScaffold>
  )
}

/**
 * Shows the album of one tab. Filter, layout and grouping aren't kept per tab, so changing them
 * affects both.
 */
function AlbumView({ tab }: { readonly tab: AlbumTabType }) {
  const layout = useWatch(albumTypeProvider)
  // Picks out one setting, as the masonry list reads the caption setting on its own.
  const showAsDay = useWatch(albumConfigProvider, (config) => config.showAsDay)
  const answer = useWatch(filteredAlbumProvider(tab))
  // React key of the album's list. Another filter changes the key, which creates a new list that begins at its top. Changed
  // data keeps the key and so the scroll position.
  const choice = JSON.stringify([useWatch(albumFilterStateProvider), showAsDay])
  // A retry refreshes the tab's album itself, not the filtered result that is watched above.
  const album = useNotifier(albumProvider(tab))
  const medias = answer.value
  // Keeps its identity until the media change, so the memoized cells and prints aren't rendered
  // again for a new function. It has to depend on `medias`, or a tap after a filter change would
  // pass on the old list.
  const open = useCallback((item: AppMedia) => openAlbumMedia(item, medias ?? []), [medias])
  return (
    <QueryView answer={answer} nothing={<PhotoAlbumPlaceholder />} onRetry={() => void album.refresh()}>
      {(items) =>
        layout === 'grid' ? (
          <AlbumGrid key={choice} medias={items} showAsDay={showAsDay} onOpen={open} />
        ) : (
          <AlbumFlowListView key={choice} medias={items} onOpen={open} />
        )
      }
    </QueryView>
  )
}
