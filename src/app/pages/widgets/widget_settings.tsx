/*
 * Builds the settings of one home screen widget from the config part that its name selects. Values
 * flow down from the watched part into the rows, and a change goes back through one edit function
 * to the same provider, which then renders the rows again. Which rows appear depends on the fields
 * that the part has as well as on its name. Action and colour rows open a chooser and wait for its
 * answer, and an answer without a choice leaves the config as it is.
 */
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { type WidgetPart, widgetConfigStateProvider } from '#app/state/widgets/widget_config_state.ts'
import { AppListTile } from '#app/widgets/rows/app_list_tile.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { AppSwitchListTile } from '#app/widgets/rows/app_switch_list_tile.tsx'
import { showChoiceSheet } from '#app/widgets/sheets/choice_sheet.tsx'
import { ColorExt } from '#common/colour/color_ext.ts'
import {
  type ClickAction,
  clickActions,
  type WidgetColour,
  WidgetConfig,
  type WidgetPartColours,
} from '#common/records/widgets/widget_config.ts'
import { S } from '#common/texts/s.ts'
import { saveWidgetSettings } from './save_widget_settings.ts'
import { WidgetPreview } from './widget_preview.tsx'
import styles from './widget_settings.module.css'
import { WidgetTagFilter } from './widget_tag_filter.tsx'

/**
 * Spread into the longer lists below, so the order of these two is also the order of their rows
 * there.
 */
const baseColours = ['backgroundColor', 'fontColor'] as const
/**
 * The five words build ten colour keys: 'Zero' gives levelZeroColor and then levelZeroFontColor.
 * Without `as const` they would be plain strings, and the built keys would no longer fit
 * WidgetColour.
 */
const levels = ['Zero', 'One', 'Two', 'Three', 'Four'] as const

/** Colours that the user can set for each widget, in the order of their rows on the page. */
const colours: Readonly<Record<WidgetPart, readonly WidgetColour[]>> = {
  diaryConfig: baseColours,
  barConfig: ['barColor', 'barBackgroundColor', ...baseColours],
  heatMapConfig: [
    ...levels.flatMap((level) => [`level${level}Color`, `level${level}FontColor`] as const),
    ...baseColours,
  ],
  moodCalendarConfig: baseColours,
  imageCalendarConfig: baseColours,
  imageConfig: [],
  signConfig: baseColours,
}

/** Settings for one home screen widget, with a preview. */
export function WidgetSettings({ part: name }: { readonly part: WidgetPart }) {
  const part = useWatch(widgetConfigStateProvider, (config) => config[name])
  const config = useNotifier(widgetConfigStateProvider)
  // Merges nothing itself: it names the part and hands over just the changed fields. The type
  // accepts any object, so callers must use field names of this part.
  const edit = (changes: object) => config.edit(name, changes)
  return (
    <>
      <WidgetPreview part={name} />
      <AppSection header={S.basicConfig}>
        <ClickActionTile action={part.clickAction} onChanged={(clickAction) => edit({ clickAction })} />
        {name === 'imageConfig' && 'showDate' in part && (
          <AppSwitchListTile
            title={S.showDate}
            subtitle={S.showDateOnImageDesc}
            value={part.showDate}
            onChanged={(showDate) => edit({ showDate })}
          />
        )}
        <AppListTile
          title={S.openWidget}
          subtitle={S.openWidgetDesc}
          onTap={() => window.open(`/widgets?only=${name}`, name, 'popup,width=380,height=220')}
        />
      </AppSection>
      {'useDefault' in part && (
        <AppSection header={S.colorConfig}>
          <AppSwitchListTile
            title={S.useDefaultStyle}
            subtitle={S.useDefaultStyleDesc}
            value={part.useDefault}
            onChanged={(useDefault) => edit({ useDefault })}
          />
          {!part.useDefault &&
            colours[name].map((colour) => (
              <ColourTile
                key={colour}
                part={part}
                colour={colour}
                onChanged={(text) => {
                  // The key is computed: for 'barColor' this passes { barColor: text }. It has to
                  // come before the save below, which would otherwise start without the new
                  // colour.
                  edit({ [colour]: text })
                  // The background colour of the bar chart widget is saved at once, unlike other colours. All other unsaved
                  // changes are saved with it.
                  if (name === 'barConfig' && colour === 'backgroundColor') void saveWidgetSettings(config)
                }}
              />
            ))}
        </AppSection>
      )}
      {name === 'diaryConfig' && <WidgetTagFilter />}
    </>
  )
}

/**
 * Functions instead of strings, so that a text is looked up when it is shown and not once when the
 * module loads. `satisfies` makes the compiler demand an entry for each new ClickAction.
 */
const actionNames = {
  toDetail: () => S.widgetClickActionToDetail,
  openApp: () => S.widgetClickActionOpenApp,
  toAddDiary: () => S.widgetClickActionToAddDiary,
} as const satisfies Record<ClickAction, () => string>

interface ClickActionProps {
  readonly action: ClickAction
  readonly onChanged: (action: ClickAction) => void
}

function ClickActionTile({ action, onChanged }: ClickActionProps) {
  // The stored action is passed as the current one, so the sheet can mark it. The result arrives
  // after the sheet has closed.
  const choose = async () => {
    const chosen = await showChoiceSheet({
      title: S.selectClickAction,
      choices: clickActions.map((value) => ({ value, title: actionNames[value]() })),
      current: action,
      pageName: '/clickAction',
    })
    if (chosen) onChanged(chosen)
  }
  return (
    <AppListTile title={S.clickWidgetAction} valueText={actionNames[action]()} onTap={() => void choose()} />
  )
}

/** Returns the title and the description of the setting for a colour. */
function textsOf(colour: WidgetColour): readonly [title: string, subtitle: string] {
  switch (colour) {
    case 'barColor':
      return [S.barChartColor, S.barChartColorDesc]
    case 'barBackgroundColor':
      return [S.barChartBackgroundColor, S.barChartBackgroundColorDesc]
    case 'backgroundColor':
      return [S.backgroundColor, S.widgetBackgroundColorDesc]
    case 'fontColor':
      return [S.fontColor, S.textDisplayColorDesc]
    // The colours not listed above, such as those of the levels, have texts named after their key:
    // levelTwoColor reads S.levelTwoColor and S.levelTwoColorDesc. A new colour needs both of
    // these texts or a case of its own.
    default:
      return [S[colour], S[`${colour}Desc`]]
  }
}

interface ColourProps {
  readonly part: WidgetPartColours
  readonly colour: WidgetColour
  readonly onChanged: (text: string) => void
}

/** Only the colour sample can be tapped, so that nobody opens the colour picker by accident while scrolling. */
function ColourTile({ part, colour, onChanged }: ColourProps) {
  const [title, subtitle] = textsOf(colour)
  // The same value fills the sample and is the colour that the picker starts with.
  const shown = WidgetConfig.colourOf(part, colour)
  const choose = async () => {
    const chosen = await NavigationHelper.pickColor(shown)
    // Null alone means that nothing was picked. The config takes colours as hex text, so the
    // picked colour is converted here.
    if (chosen !== null) onChanged(ColorExt.toHexString(chosen))
  }
  return (
    <AppListTile
      title={title}
      subtitle={subtitle}
      trailing={
        <button type="button" className={styles.swatch} aria-label={title} onClick={() => void choose()}>
          <span style={{ background: ColorExt.toCss(shown) }} />
        </button>
      }
    />
  )
}
