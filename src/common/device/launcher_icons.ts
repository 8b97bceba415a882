import { S } from '#common/texts/s.ts'

/** One of the icons among which the user can choose for the app. */
interface IconInfo {
  /** Name of the icon's drawing in `app/theme/icons/`, without the file extension. The settings store this name too. */
  readonly icon: string
  name(): string
}

const defaultIcon = 'MainActivity'

const otherIcons = [
  'ginkgo_calvorin',
  'paper_calvorin',
  'night_calvorin',
  'calvorin',
  'calvorin_green',
  'calvorin_2023',
  'dusk_calvorin',
  'seal_calvorin',
]

export const launcherIcons: readonly IconInfo[] = [
  { icon: defaultIcon, name: () => S.usualIcon(S.appName) },
  ...otherIcons.map((icon) => ({ icon, name: () => S.appName })),
]

/**
 * Returns the path of the image for the app icon whose name the settings contain. For an unknown name, returns the default
 * icon.
 */
export function launcherIconPath(stored: unknown): string {
  const { icon } = launcherIcons.find((known) => known.icon === stored) ?? { icon: defaultIcon }
  return `/assets/images/launcher_${icon}.png`
}
