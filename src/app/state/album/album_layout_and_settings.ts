/*
 * Keeps two stored choices for the album page: its layout, which can be switched, and a record of
 * further settings.
 */
import { notifierProvider } from '#app/providers/provider.ts'
import { SettingNotifier } from '#app/state/setting_notifier.ts'
import { SettingRecordNotifier } from '#app/state/setting_record_notifier.ts'

type AlbumLayout = 'grid' | 'flow'

/** Whether the album shows items in a grid by date, or in their own shapes. */
class AlbumType extends SettingNotifier<AlbumLayout> {
  /**
   * Only 0 means grid. Any other value, undefined included, gives flow, so toStored must keep
   * writing 0 for grid.
   */
  protected fromStored = (stored: unknown): AlbumLayout => (stored === 0 ? 'grid' : 'flow')
  protected toStored = (layout: AlbumLayout): number => (layout === 'grid' ? 0 : 1)

  constructor() {
    super('album_layout_type')
  }

  /**
   * Doesn't wait for the replacement to finish.
   */
  switchLayout(): void {
    void this.replace(this.state === 'grid' ? 'flow' : 'grid')
  }
}

export const albumTypeProvider = notifierProvider('albumTypeProvider', () => new AlbumType())

export const albumConfigProvider = notifierProvider(
  'albumConfigProvider',
  () => new SettingRecordNotifier('album_config'),
)
