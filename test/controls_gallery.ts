import type { Person } from './person.ts'

/** The row of the controls gallery that opens a sheet. */
export const bottomSheetRow = 'showBottomDialog'

export async function opensLayersTab(person: Person): Promise<void> {
  await person.opensGallery()
  await person.taps('NavigationHelper')
  await person.sees('showWarn')
}

/** Waits until the gallery shows this result of the layer that was closed last. */
export const seesLayerResult = (person: Person, answer: string) => person.sees(`→ ${answer}`)
