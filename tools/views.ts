import type { Language } from '#common/texts/language.ts'
import { texts } from '#common/texts/texts.ts'
import type { Person } from '../test/person.ts'

type Open = (person: Person, language: Language) => Promise<void>

/** Taps through the rows and buttons that bear these texts. */
function by(...keys: (keyof typeof texts)[]): Open {
  return async (person, language) => {
    for (const key of keys) await person.taps(texts[key][language])
  }
}

/** A tab of the gallery, and what one of its rows opens. They bear their names in the code, in either language. */
function gallery(...names: string[]): Open {
  return async (person, language) => {
    await person.taps(texts.settings[language])
    for (const name of ['GalleryPage', ...names]) await person.taps(name)
  }
}

/** Every page that a person can see, and the way there from the first one. A new page gets its line here. */
export const views: Readonly<Record<string, Open>> = {
  home: by(),
  editor: by('addDiaryQuickAction'),
  settings: by('settings'),
  'settings-language': by('settings', 'language'),
  theme: by('settings', 'theme'),
  'gallery-rows': gallery('AppListTile'),
  'gallery-buttons': gallery('AppButton'),
  'gallery-green': gallery('AppTheme'),
  'gallery-blue': gallery('AppTheme', 'AppTheme', 'AppButton'),
  'gallery-small-views': gallery('DeleteChip'),
  'gallery-placeholders': gallery('CommonPlaceholder'),
  'gallery-wheels': gallery('CupertinoDatePicker'),
  'gallery-pictures': gallery('DiaryImage'),
  'gallery-cards': gallery('DiariesView'),
  'gallery-layers': gallery('NavigationHelper'),
  'gallery-dialog': gallery('NavigationHelper', 'showThreeButtonsWarn'),
  'gallery-edit': gallery('NavigationHelper', 'showEditDialog'),
  'gallery-date': gallery('NavigationHelper', 'showAppDatePicker'),
  'gallery-month': gallery('NavigationHelper', 'selectMonth'),
  'gallery-color': gallery('NavigationHelper', 'pickColor'),
  'gallery-tag-color': gallery('NavigationHelper', 'pickTagColor'),
}
