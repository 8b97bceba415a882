import { CheckIcon } from '@phosphor-icons/react/Check'
import { ClipboardTextIcon } from '@phosphor-icons/react/ClipboardText'
import { MagicWandIcon } from '@phosphor-icons/react/MagicWand'
import { useState } from 'react'
import { ClipboardHelper } from '#app/device/clipboard_helper.ts'
import { useLayer } from '#app/layers/layer_context.ts'
import { layers } from '#app/layers/layers.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useContainer, useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { backgroundOfTheme } from '#app/theme/home_bg.ts'
import { themeColorsProvider } from '#app/theme/list_of_themes/theme_colors.ts'
import { editThemeColorProvider } from '#app/theme/theme_being_edited/edited_theme.ts'
import { fontFamily } from '#app/theme/theme_properties.ts'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { useConfirmDiscard } from '#app/widgets/dialogs/confirm_discard.ts'
import { onEnter } from '#app/widgets/fields/on_enter.ts'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { PageScaffold } from '#app/widgets/page/page_scaffold.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { AppSwitchListTile } from '#app/widgets/rows/app_switch_list_tile.tsx'
import { ClearableRow } from '#app/widgets/rows/clearable_row.tsx'
import { useSingleRun } from '#app/widgets/use_single_run.ts'
import { isDeepEqual } from '#common/records/is_deep_equal.ts'
import { ThemeFont } from '#common/records/themes/describe_theme_font.ts'
import { Font } from '#common/records/themes/font_preference.ts'
import type { ThemeColor } from '#common/records/themes/theme_colours_font_and_background.ts'
import { SchemaHelper } from '#common/share_links/theme_and_template_links.ts'
import { S } from '#common/texts/s.ts'
import { AppColorListTile } from './colour_picker_row.tsx'
import { ThemeMagicView } from './generate_from_colour/theme_magic_view.tsx'
import styles from './theme_form.module.css'

interface Props {
  readonly isVisible: boolean
  /** Called when a colour picker opens or closes, so that the preview of the theme is visible while the user picks a colour. */
  readonly onPick: (isPicking: boolean) => void
}

const slots = () =>
  [
    [
      S.primaryColorSection,
      [
        ['primary', S.themePrimary],
        ['onPrimary', S.themeOnPrimary],
      ],
    ],
    [
      S.backgroundAndSettingsSection,
      [
        ['background', S.themeBackground],
        ['onBackground', S.themeOnBackground],
        ['surface', S.themeSurface],
        ['onSurface', S.themeOnSurface],
      ],
    ],
    [
      S.diaryCardSection,
      [
        ['card', S.themeCard],
        ['onCard', S.themeOnCard],
        ['tag', S.themeTag],
        ['onTag', S.themeOnTag],
        ['location', S.themeLocation],
        ['onLocation', S.themeOnLocation],
        ['weather', S.themeWeather],
        ['onWeather', S.themeOnWeather],
      ],
    ],
  ] as const

export function ThemeForm({ isVisible, onPick }: Props) {
  const { layer } = useLayer()
  const container = useContainer()
  const edit = useNotifier(editThemeColorProvider)
  const themes = useNotifier(themeColorsProvider)
  const isDark = useWatch(editThemeColorProvider, ({ darkMode }) => darkMode)
  const [opened] = useState(() => container.read(editThemeColorProvider))
  const [name, setName] = useState(opened.name)
  const current = (): ThemeColor => ({ ...container.read(editThemeColorProvider), name: name.trim() })
  useConfirmDiscard(() => isVisible && !isDeepEqual(current(), { ...opened, name: opened.name.trim() }))

  const save = useSingleRun(async () => {
    const theme = current()
    const isSaved = await (theme.themeId === '' ? themes.addTheme(theme) : themes.updateTheme(theme))
    if (isSaved) layers.close(layer)
  })
  const importCopied = async () => {
    const copied = SchemaHelper.fromThemeSchema(await ClipboardHelper.readContent())
    if (!copied) return ToastHelper.showToast(S.noDataRead)
    setName(copied.name)
    edit.init({ ...copied, themeId: '' })
    ToastHelper.showToast(S.importSuccess)
  }
  const generate = async () => {
    const generated = await NavigationHelper.showCenterDialog<ThemeColor>(
      <ThemeMagicView theme={current()} />,
    )
    if (generated) edit.init(generated)
  }
  const bar = (
    <VomoAppBar
      title={S.addTheme}
      actions={
        <>
          <IconButton label={S.pasteLink} onTap={() => void importCopied()}>
            <ClipboardTextIcon size={22} />
          </IconButton>
          <IconButton label={S.generate} onTap={() => void generate()}>
            <MagicWandIcon size={22} />
          </IconButton>
          <IconButton label={S.save} onTap={save}>
            <CheckIcon size={22} />
          </IconButton>
        </>
      }
    />
  )
  return (
    <PageScaffold appBar={bar}>
      <p className={styles.tip}>{S.editThemePreviewTip}</p>
      <input
        className={styles.name}
        value={name}
        placeholder={S.inputThemeName}
        aria-label={S.inputThemeName}
        enterKeyHint="done"
        onChange={({ currentTarget }) => setName(currentTarget.value)}
        onKeyDown={onEnter(({ currentTarget }) => currentTarget.blur())}
      />
      <AppSection>
        <AppSwitchListTile
          title={S.darkMode}
          value={isDark}
          onChanged={(value) => edit.change('darkMode', value)}
        />
      </AppSection>
      {slots().map(([header, rows]) => (
        <AppSection key={header} header={header}>
          {rows.map(([slot, title]) => (
            <Slot key={slot} slot={slot} title={title} onPick={onPick} />
          ))}
        </AppSection>
      ))}
      <AppSection>
        <FontRow />
        <BackgroundRow />
      </AppSection>
      <AppSafeBottomSpace />
    </PageScaffold>
  )
}

/** Row to choose a font for the theme. Without it, the app's own font is used. */
function FontRow() {
  const edit = useNotifier(editThemeColorProvider)
  const font = useWatch(editThemeColorProvider, ({ fontConfig }) => fontConfig)
  const choose = async () => {
    const chosen = await NavigationHelper.goSelectFont({ font })
    if (chosen) edit.change('fontConfig', Font.toThemeFont(chosen))
  }
  return (
    <div style={font ? { '--font': fontFamily(font.fontStyle) } : undefined}>
      <ClearableRow
        title={S.font}
        {...(font && { subtitle: ThemeFont.fontInfo(font), onClear: () => edit.change('fontConfig', null) })}
        onTap={choose}
      />
    </div>
  )
}

/** Row to choose the home page's background picture for the theme. Without it, the app's own background is used. */
function BackgroundRow() {
  const edit = useNotifier(editThemeColorProvider)
  const homeBg = useWatch(editThemeColorProvider, (theme) => theme.homeBg)
  const picture = useWatch(editThemeColorProvider, (theme) => backgroundOfTheme(theme)?.backgroundImage)
  const choose = async () => {
    const chosen = await NavigationHelper.goSelectHomeBackground({ homeBg })
    if (chosen) edit.change('homeBg', chosen)
  }
  return (
    <ClearableRow
      title={S.homePageBackground}
      {...(homeBg && { onClear: () => edit.change('homeBg', null) })}
      picture={picture}
      onTap={choose}
    />
  )
}

interface SlotProps extends Pick<Props, 'onPick'> {
  readonly slot: ReturnType<typeof slots>[number][1][number][0]
  readonly title: string
}

function Slot({ slot, title, onPick }: SlotProps) {
  const edit = useNotifier(editThemeColorProvider)
  const color = useWatch(editThemeColorProvider, (theme) => theme[slot])
  const show = (next: number) => edit.change(slot, next)
  const pick = async () => {
    onPick(true)
    const picked = await NavigationHelper.pickColor(color, show)
    if (picked === null) show(color)
    onPick(false)
    return picked
  }
  return <AppColorListTile title={title} color={color} pick={pick} onChanged={show} />
}
