import { S } from '#common/texts/s.ts'

/** A sign for the diary among the device's programs. */
export interface IconInfo {
  /** Names its drawing, `app/theme/icons/<icon>.svg`, and stands for it in the settings. */
  readonly icon: string
  name(): string
}

const ownSign = 'MainActivity'

const others = [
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
  { icon: ownSign, name: () => S.usualIcon(S.appName) },
  ...others.map((icon) => ({ icon, name: () => S.appName })),
]

/** The picture of an icon; the diary's own sign for whatever else may be stored. */
export function launcherPicture(stored: unknown): string {
  const { icon } = launcherIcons.find((known) => known.icon === stored) ?? { icon: ownSign }
  return `/assets/images/launcher_${icon}.png`
}
