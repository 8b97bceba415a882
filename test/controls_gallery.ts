import type { Person } from './person.ts'

/** Text of the row in the controls gallery that opens a bottom sheet. */
export const bottomSheetRow = 'showBottomDialog'

export async function opensLayersTab(person: Person): Promise<void> {
  await person.opensGallery()
  await person.taps('NavigationHelper')
  await person.sees('showWarn')
}

/** Waits until the controls gallery shows this result of the dialog or sheet that was closed last. */
export const seesLayerResult = (person: Person, answer: string) => person.sees(`→ ${answer}`)
