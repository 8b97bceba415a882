import type { Language } from '../src/common/texts/language.ts'
import { texts } from '../src/common/texts/texts.ts'
import type { Person } from '../test/person.ts'

type Open = (person: Person, language: Language) => Promise<void>

/** Taps through the rows and buttons that bear these texts. */
function by(...keys: (keyof typeof texts)[]): Open {
  return async (person, language) => {
    for (const key of keys) await person.taps(texts[key][language])
  }
}

/** Every page that a person can see, and the way there from the first one. A new page gets its line here. */
export const views: Readonly<Record<string, Open>> = {
  home: by(),
  settings: by('settings'),
  'settings-language': by('settings', 'language'),
}
