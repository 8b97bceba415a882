import type { Person } from './person.ts'

/** The row of the gallery that opens a sheet. */
export const sheet = 'showBottomDialog'

export async function opensLayers(person: Person): Promise<void> {
  await person.opensGallery()
  await person.taps('NavigationHelper')
  await person.sees('showWarn')
}

/** What the layer that closed last has answered. */
export const seesAnswer = (person: Person, answer: string) => person.sees(`→ ${answer}`)
