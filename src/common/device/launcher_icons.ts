import { S } from '#common/texts/s.ts'

/** An icon that the user can choose for the app on the device. */
interface IconInfo {
  /** File name without extension of the drawing in `app/theme/icons/`. The settings store it too. */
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

/** Returns the path of an icon's image. For an unknown stored value, that is the default icon. */
export function launcherIconPath(stored: unknown): string {
  const { icon } = launcherIcons.find((known) => known.icon === stored) ?? { icon: defaultIcon }
  return `/assets/images/launcher_${icon}.png`
}
