/** A sign for the diary among the device's programs. */
export interface IconInfo {
  /** Names its drawing, `app/theme/icons/<icon>.svg`, and stands for it in the settings. */
  readonly icon: string
  readonly name: string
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
  { icon: ownSign, name: 'Calvorin日记(默认)' },
  ...others.map((icon) => ({ icon, name: 'Calvorin日记' })),
]

/** The picture of an icon; the diary's own sign for whatever else may be stored. */
export function launcherPicture(stored: unknown): string {
  const { icon } = launcherIcons.find((known) => known.icon === stored) ?? { icon: ownSign }
  return `/assets/images/launcher_${icon}.png`
}
