/*
 * Opens pages, dialogs, sheets and panels by pushing a view onto `layers`, whose promise brings
 * the result back to the caller. The functions for a particular dialog or page build its component
 * and go through the general ones, which choose the kind of view, its defaults and whether there
 * is a haptic tick. Some components are imported only when they are needed. Layers are closed
 * either from the top or, for panels, by their tag.
 */
import type { ReactElement } from 'react'
import { haptics } from '#app/layers/haptics.ts'
import { layers, type SheetView } from '#app/layers/layers.ts'
import { AppDialog, type AppDialogProps } from '#app/widgets/dialogs/app_dialog.tsx'
import { AppGotDialog, type AppGotDialogProps } from '#app/widgets/dialogs/app_got_dialog.tsx'
import {
  type AppDialogClickAction,
  AppThreeButtonsDialog,
  type AppThreeButtonsDialogProps,
} from '#app/widgets/dialogs/app_three_buttons_dialog.tsx'
import { EditDialog, type EditDialogProps } from '#app/widgets/dialogs/edit_dialog.tsx'
import { AppDatePicker, type AppDatePickerProps } from '#app/widgets/wheel/app_date_picker.tsx'
import { AppRangePicker } from '#app/widgets/wheel/app_range_picker.tsx'
import { S } from '#common/texts/s.ts'
import type { DayMs } from '#common/time/day_ms.ts'
import { TimeHelper } from '#common/time/time_helper.ts'

/** Names are written out: a bundler shortens those of the components. */
interface PageOptions {
  readonly pageName: string
}

interface CenterDialogOptions {
  readonly haptic?: boolean
  readonly hideBarrier?: boolean
  readonly pageName?: string
}

/**
 * A caller can set the other fields of a sheet's view directly. `kind` and `content` are left out
 * because `showBottomDialog` sets them itself, and `height` because it follows from `halfScreen`.
 */
interface BottomDialogOptions extends Partial<Omit<SheetView, 'kind' | 'content' | 'height'>> {
  readonly haptic?: boolean
  readonly halfScreen?: boolean
  /**
   * Becomes the `height` of the view unchanged, so it is written like the default 0.7 and not like
   * 70. It has no effect unless `halfScreen` is true.
   */
  readonly halfScreenHeightPercent?: number
  readonly pageName?: string
}

/**
 * The way to every page, dialog and sheet. What opens something answers a promise of its result, and null when it was
 * closed without one.
 */
export const NavigationHelper = {
  // Only reads whether haptics are on. It doesn't switch them on.
  enableVibrate: (): boolean => haptics.enabled,

  vibrate: (): void => haptics.selectionClick(),

  // `Result` is a promise by the caller about the page: `pop` accepts any value, and nothing here
  // checks its type.
  navPage<Result>(page: ReactElement, { pageName }: PageOptions): Promise<Result | null> {
    haptics.selectionClick()
    return layers.push({ name: pageName, view: { kind: 'page', content: page, transition: 'slide' } })
  },

  /** The page below shines through while this one fades in. */
  navTransparentPage<Result>(page: ReactElement, { pageName }: PageOptions): Promise<Result | null> {
    haptics.selectionClick()
    return layers.push({ name: pageName, view: { kind: 'page', content: page, transition: 'fade' } })
  },

  /** For the video player: like a transparent page, without the tick. */
  navNoAnimPage<Result>(page: ReactElement): Promise<Result | null> {
    return layers.push({ name: 'VideoPlayerPage', view: { kind: 'page', content: page, transition: 'fade' } })
  },

  pop: (result?: unknown): void => layers.pop(result),

  /** Leaves the uppermost page as the person would: it may ask back, and the first one stays. */
  maybePop(result?: unknown): void {
    haptics.selectionClick()
    // The answer isn't awaited, so a caller must not assume that the page has closed when this
    // returns.
    void layers.maybePop(result)
  },

  canPop: (): boolean => layers.canPop,

  showCenterDialog<Result>(dialog: ReactElement, options: CenterDialogOptions = {}): Promise<Result | null> {
    const { haptic = true, hideBarrier = false, pageName } = options
    if (haptic) haptics.selectionClick()
    return layers.push({ name: pageName, view: { kind: 'dialog', content: dialog, hideBarrier } })
  },

  showBottomDialog<Result>(sheet: ReactElement, options: BottomDialogOptions = {}): Promise<Result | null> {
    // Taking these four options out leaves in `look` only fields of the sheet's view. It is spread
    // last, so a caller's `surfaceColor: true` replaces the default false.
    const { haptic = true, halfScreen = false, halfScreenHeightPercent = 0.7, pageName, ...look } = options
    if (haptic) haptics.selectionClick()
    return layers.push({
      name: pageName,
      view: {
        kind: 'sheet',
        content: sheet,
        barrierColor: undefined,
        enableDrag: true,
        isDismissible: true,
        showDragHandle: false,
        surfaceColor: false,
        height: halfScreen ? halfScreenHeightPercent : undefined,
        ...look,
      },
    })
  },

  /** Comes down from the upper edge; whoever knows the tag closes it. */
  showTopDialog<Result>(panel: ReactElement, { tag }: { readonly tag: string }): Promise<Result | null> {
    return layers.push({ tag, view: { kind: 'top', content: panel } })
  },

  dismissTopDialog: (tag: string, result?: unknown): void => layers.dismiss(tag, result),

  /** True after the confirm button, false after the cancel button. */
  showWarn: (dialog: AppDialogProps): Promise<boolean | null> =>
    NavigationHelper.showCenterDialog(<AppDialog {...dialog} />, { pageName: '/AppWarnHint' }),

  showThreeButtonsWarn: (dialog: AppThreeButtonsDialogProps): Promise<AppDialogClickAction | null> =>
    NavigationHelper.showCenterDialog(<AppThreeButtonsDialog {...dialog} />, {
      pageName: '/AppThreeButtonsDialog',
      haptic: false,
    }),

  /** False after its one button. */
  showGotWarn: (dialog: AppGotDialogProps): Promise<boolean | null> =>
    NavigationHelper.showCenterDialog(<AppGotDialog {...dialog} />, { pageName: '/AppGotDialog' }),

  showEditDialog: (dialog: EditDialogProps): Promise<string | null> =>
    NavigationHelper.showBottomDialog(<EditDialog {...dialog} />, { pageName: '/editDialog' }),

  // `look` stands after the spread so that it wins over anything in `dialog`. Its type leaves the
  // field out, so callers can't expect to choose it.
  goEditOrCreatePage: (dialog: Omit<EditDialogProps, 'look'>): Promise<string | null> =>
    NavigationHelper.showBottomDialog(<EditDialog {...dialog} look="name" />, {
      pageName: '/editOrCreateTag',
    }),

  showAppDatePicker: (picker: AppDatePickerProps): Promise<DayMs | null> =>
    NavigationHelper.showBottomDialog(<AppDatePicker {...picker} />, {
      pageName: '/AppWarnHint',
      surfaceColor: true,
    }),

  selectMonth: (month: number): Promise<number | null> =>
    NavigationHelper.showBottomDialog(
      <AppRangePicker label={S.month} values={numbers(1, 12)} value={month} />,
      { pageName: '/AppMonthPicker', surfaceColor: true },
    ),

  // The last year is worked out on each call and not once at the start, so the list can grow while
  // the app stays open. If it is 2024, the list has 2024 - 1990 + 1 = 35 years.
  selectYear(year: number): Promise<number | null> {
    const thisYear = new Date(TimeHelper.getUtcDate()).getUTCFullYear()
    return NavigationHelper.showBottomDialog(
      <AppRangePicker label={S.year} values={numbers(1990, thisYear)} value={year} />,
      { pageName: '/AppYearPicker', surfaceColor: true },
    )
  },

  // Null means that the panel was closed without a colour. If the import of the dialog fails, the
  // promise rejects instead.
  async pickColor(color: number): Promise<number | null> {
    const { AppColorDialog } = await import('#app/pages/colour/app_color_dialog.tsx')
    return NavigationHelper.showTopDialog(<AppColorDialog look="ring" color={color} />, {
      tag: '/colorSelector',
    })
  },

  // Resolves when the settings are closed, not when they have opened, so code after an `await`
  // runs once the user is back. The page's result is dropped.
  async goSettings(): Promise<void> {
    const { SettingsPage } = await import('#app/pages/settings/settings_page.tsx')
    await NavigationHelper.navPage(<SettingsPage />, { pageName: '/settings' })
  },

  async goLocale(): Promise<void> {
    const { SettingsLocalePage } = await import('#app/pages/settings/settings_locale_page.tsx')
    await NavigationHelper.showBottomDialog(<SettingsLocalePage />, { pageName: '/localeSettings' })
  },

  async goThemeSettings(): Promise<void> {
    const { SettingsThemePage } = await import('#app/pages/theme/settings_theme_page.tsx')
    await NavigationHelper.navPage(<SettingsThemePage />, { pageName: '/SettingsThemePage' })
  },

  async goGallery(): Promise<void> {
    const { GalleryPage } = await import('#app/pages/gallery/gallery_page.tsx')
    await NavigationHelper.navPage(<GalleryPage />, { pageName: '/GalleryPage' })
  },
}

/**
 * Both ends are included: `numbers(1, 12)` has the length 12 - 1 + 1 = 12 and gives 1 to 12. If
 * `last` is less than `first`, the list is empty. The functions above can use this constant
 * because they read it only when they are called.
 */
const numbers = (first: number, last: number) =>
  Array.from({ length: last - first + 1 }, (_, index) => first + index)
