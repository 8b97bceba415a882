import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { AppListTile } from '#app/widgets/rows/app_list_tile.tsx'
import { ThemeColorView } from './colour_sample.tsx'

interface Props {
  readonly title: string
  readonly color: number
  readonly onChanged: (color: number) => void
  /** Asks for a new colour, instead of the default colour picker. */
  readonly pick?: (color: number) => Promise<number | null>
}

/** Settings row that shows a colour and lets the user change it. */
export function AppColorListTile({ title, color, onChanged, pick = NavigationHelper.pickColor }: Props) {
  const change = async () => {
    const picked = await pick(color)
    if (picked !== null) onChanged(picked)
  }
  return <AppListTile title={title} trailing={<ThemeColorView color={color} />} onTap={change} />
}
