/*
 * Leads a simulated person from the home page to each page of the app. The table `views` maps the
 * name of a page to a function that taps its way there. Small factories build most of these
 * functions from text keys and look up the label only when called, so one entry serves both
 * languages. Longer ways are written out, and some begin by calling another entry. What an entry
 * changes in the diary, such as a layout, an account or a lock, stays for later ones, so the order
 * of the entries matters.
 */
import type { DiaryCardType } from '#common/records/entries/diary_card_type.ts'
import type { Language } from '#common/texts/language.ts'
import { texts } from '#common/texts/texts.ts'
import type { Person } from '../test/person.ts'
import type { Words } from './sample/life.ts'

/**
 * Expects the home page to be open. The language is needed because buttons are found by their
 * visible text or accessible name.
 */
type Open = (person: Person, language: Language) => Promise<void>

/** Taps the buttons and rows with these texts one after another. */
function by(...keys: (keyof typeof texts)[]): Open {
  // Each tap is awaited before the next, since a row may only appear once the previous page is
  // open. `by('photoAlbum', 'filter')` taps the album's label and then the filter's. Without keys
  // nothing is tapped, which is how `home` stays where it is.
  return async (person, language) => {
    for (const key of keys) {
      // This key goes through the person's own way to the settings instead of a tap on its label,
      // so it belongs at the start of a list.
      if (key === 'settings') await person.opensSettings()
      else await person.taps(texts[key][language])
    }
  }
}

/** Opens the menu of the home page and then these rows. The accessible names of the rows contain more than these texts. */
function homeMenu(...keys: (keyof typeof texts)[]): Open {
  return async ({ page }, language) => {
    // The search is limited to the header because buttons elsewhere can contain the same words in
    // their names, as those of the themes do.
    await page.locator('header').getByRole('button', { name: texts.moreActions[language] }).click()
    // A name given as a string matches any part of an accessible name, so several buttons may fit.
    // Playwright refuses to click when more than one does, and `last()` settles for the one
    // furthest down in the document.
    for (const key of keys) await page.getByRole('button', { name: texts[key][language] }).last().click()
  }
}

/** Opens the menu of the first card and then these rows. */
function cardMenu(...keys: (keyof typeof texts)[]): Open {
  return async (person, language) => {
    // A right click opens the menu. The position counts from the top left corner of the card, so
    // it doesn't depend on where the card is on the screen.
    await person.page
      .locator('article')
      .first()
      .click({ button: 'right', position: { x: 60, y: 60 } })
    // `by` only builds a function; the second pair of brackets runs it.
    await by(...keys)(person, language)
  }
}

/** Opens this row after a local backup has finished. */
function backedUp(key: keyof typeof texts): Open {
  return async (person, language) => {
    // Starts a real backup, so every page that is opened in this way leaves one more behind.
    await by('settings', 'dataManagement', 'localBackup', 'manualBackupTitle')(person, language)
    // A finished backup shows up as a text that ends with a time, such as ` 21:36`. Hidden matches
    // are left out, because waiting for one of them to become visible could take until the
    // timeout.
    await person.page
      .getByText(/ \d\d:\d\d$/)
      .locator('visible=true')
      .last()
      .waitFor()
    await person.taps(texts[key][language])
  }
}

/** Opens a tab of the controls gallery and then these rows. In both languages they have their names in the code. */
function gallery(...names: string[]): Open {
  return async (person) => {
    // The opener takes no language, since the gallery's names are tapped exactly as given.
    await person.opensGallery()
    for (const name of names) await person.taps(name)
  }
}

/** Opens a list of entries in this card style, scrolled to the entry that begins with `from`. */
function cards(style: DiaryCardType, from?: Words): Open {
  return async (person, language) => {
    // The card style is also the label of its row in the gallery, so it can be tapped as it is.
    await gallery('DiariesView', style)(person, language)
    if (!from) return
    // `Words` holds the English text at 0 and the Chinese one at 1. The locator is evaluated anew
    // at each use, so it also finds an entry that is drawn later.
    const entry = person.page.getByText(from[language === 'en' ? 0 : 1]).first()
    // Scrolls by half a screen at a time, so that no entry is skipped on a busy machine.
    const list = person.page.locator('[data-long-list]').last()
    // The list doesn't hold all its entries in the document at once, so the entry is counted again
    // after each scroll. The loop ends only when the text appears, so `from` must occur in the
    // diary in both languages.
    while ((await entry.count()) === 0) {
      // With a list 800 pixels high this moves by 400, so each entry stays in view for more than
      // one round.
      await list.evaluate((element) => element.scrollBy(0, element.clientHeight / 2))
      await person.waits(100)
    }
    // The locator finds the element with the words, which may be far down in the card. Going up to
    // the `article` brings the top of the whole card into view.
    await entry.evaluate((words) => words.closest('article')?.scrollIntoView())
  }
}

/** Opens the first steps and goes on by this number of steps. */
function welcome(steps: number): Open {
  return async (person, language) => {
    // The first step is open after this, so the number counts taps and not steps: `welcome(2)`
    // taps twice and shows the third one.
    await by('settings', 'onboardingDebug')(person, language)
    for (let step = 0; step < steps; step++) await person.taps(texts.onboardingNext[language])
  }
}

/** Makes the page believe that the user hasn't agreed to the privacy notice. */
async function beforeConsent(person: Person): Promise<void> {
  // The pattern fits every address. Once a handler listens to the core's messages, Playwright no
  // longer passes them on by itself, so each must be sent to the page here. Messages from the page
  // still reach the core without a handler.
  await person.page.routeWebSocket(/./, (line) => {
    const core = line.connectToServer()
    core.onMessage((message) =>
      line.send(String(message).replace('agreePrivacy\\":true', 'agreePrivacy\\":false')),
    )
  })
  // Routing applies only to connections opened after it was set up, so the page has to connect
  // again.
  await person.reloads()
  await person.page.getByRole('dialog').waitFor()
}

/**
 * The code is a string, so that a leading zero is kept and the loop gets one digit at a time.
 */
const dial = async (person: Person, code = '0427') => {
  for (const digit of code) await person.taps(digit)
}

/**
 * The title of one entry of the sample diary. It is searched for as well as scrolled to, so it
 * must match that entry in both languages.
 */
const hut: Words = ['Last night at the hut', '木屋的最后一晚']

/** All pages of the app, and how to reach each from the home page. A new page must be added here. */
export const views: Readonly<Record<string, Open>> = {
  home: by(),
  drawer: async (person, language) => {
    await by('sideDrawer')(person, language)
    // Waits until the mood balls rest.
    await person.page.waitForTimeout(3500)
  },
  'five-years': by('sideDrawer', 'fiveYearDiary'),
  'that-day': by('sideDrawer', 'thatDay'),
  'home-more': homeMenu(),
  'star-order': async (person, language) => {
    await by('sideDrawer', 'starDiary')(person, language)
    await homeMenu('homeMoreOrderAndFilter')(person, language)
  },
  'calendar-style': homeMenu('calendarConfig'),
  covers: homeMenu('calendarConfig', 'calendarImage'),
  'card-style': homeMenu('cardStyle'),
  'tags-drawer': by('allTags'),
  'album-flow': by('photoAlbum'),
  'album-filter': by('photoAlbum', 'filter'),
  // The album keeps this layout from here on.
  album: by('photoAlbum', 'imageLayout'),
  editor: by('addDiaryQuickAction'),
  'editor-entry': async (person, language) => {
    // The entry is reached through the search, so it needn't be near the top of the home page.
    const title = hut[language === 'en' ? 0 : 1]
    await by('search')(person, language)
    await person.types(title)
    await person.presses('Enter')
    await person.page.locator('article').getByText(title).locator('visible=true').click()
    // Waits for the text field, because `media-group` clicks a picture in the editor straight
    // after this.
    await person.page.getByRole('textbox', { name: texts.diaryInputPlaceholder[language] }).waitFor()
  },
  'media-group': async (person, language) => {
    // The type of the table allows any name, hence the `?.`. A name that isn't in it is skipped
    // without an error, so whoever renames an entry must also change the calls to it.
    await views['editor-entry']?.(person, language)
    await person.page.locator('[contenteditable] img').first().click()
  },
  // Covered pages are `inert`, so this finds the first picture on the page in front. That makes it
  // work from the home page and, for `detail`, from the album. The second click goes to a fixed
  // point in the window, whatever the layout.
  photo: async ({ page }) => {
    await page.locator('main:not([inert]) button img').first().click()
    await page.waitForTimeout(500)
    await page.mouse.click(195, 420)
  },
  detail: async (person, language) => {
    await by('photoAlbum')(person, language)
    await views.photo?.(person, language)
    await person.taps(texts.checkOriginDiary[language])
  },
  'multi-select': async (person, language) => {
    // This local `cards` hides the function of the same name.
    const cards = person.page.locator('article')
    await cards.first().click({ button: 'right', position: { x: 60, y: 60 } })
    await person.taps(texts.multiSelect[language])
    // In this mode the card has a button with the same label as the menu row. It is looked for
    // inside the first card, so that exactly this one is selected.
    await cards.first().getByRole('button', { name: texts.multiSelect[language] }).click()
  },
  review: by('sideDrawer', 'randomMemory'),
  'review-filter': by('sideDrawer', 'randomMemory', 'filter'),
  'review-pictures': async (person, language) => {
    await by('sideDrawer', 'randomMemory', 'filter', 'imageReview', 'confirm')(person, language)
  },
  statistics: by('statistical'),
  'statistics-year': async (person, language) => {
    await by('statistical', 'yearly')(person, language)
    await person.page.waitForTimeout(400)
    // Taps by coordinates, so a change to the layout of the page changes what is hit. Playwright
    // allows this only in a browser context with touch turned on.
    await person.page.touchscreen.tap(282, 480)
  },
  'statistics-total': by('statistical', 'total'),
  share: cardMenu('share'),
  'share-five-years': async (person, language) => {
    await by('sideDrawer', 'fiveYearDiary')(person, language)
    // `homeMenu` needs only a header with the menu button, so it also works on pages other than
    // the home page.
    await homeMenu('shareCurrentPage')(person, language)
  },
  month: async (person, language) => {
    await homeMenu('shareCalendar')(person, language)
    await person.page.waitForTimeout(3000)
  },
  year: async (person, language) => {
    await by('sideDrawer')(person, language)
    // The name of the button only has to begin with this year. Three other entries start from
    // here, and all of them depend on the drawer offering 2026.
    await person.page.getByRole('dialog').getByRole('button', { name: /^2026/ }).click()
  },
  'year-settings': async (person, language) => {
    await views.year?.(person, language)
    await person.taps(texts.displaySettings[language])
  },
  'year-days': async (person, language) => {
    await views.year?.(person, language)
    // This label is the same in both languages, so it isn't looked up in `texts`.
    await person.taps('12×31')
  },
  'year-balls': async (person, language) => {
    await views.year?.(person, language)
    await person.taps(texts.yearBall[language])
    await person.page.waitForTimeout(3000)
  },
  'share-content': cardMenu('share', 'shareConfig'),
  'share-colour': cardMenu('share', 'gradientSettings', 'useGradient'),
  search: by('search'),
  'search-found': async (person, language) => {
    await by('search')(person, language)
    // The word must occur in the sample diary, because the `mark` awaited below is a highlighted
    // match.
    await person.types(language === 'en' ? 'Mum' : '妈妈')
    await person.presses('Enter')
    await person.page.locator('mark').first().waitFor()
  },
  'search-filter': by('search', 'searchQuickOptions'),
  // The name of the button may go on after the word, but must begin with it. Without the `^`, a
  // button with the word further on in its name would fit too.
  comments: ({ page }, language) =>
    page
      .getByRole('button', { name: new RegExp(`^${texts.comment[language]}`) })
      .first()
      .click(),
  'editor-mood': by('addDiaryQuickAction', 'mood', 'mapleMood'),
  'editor-pictures': by('addDiaryQuickAction', 'album'),
  'editor-album': async (person, language) => {
    // The key appears twice because two buttons on the way have this label, one after the other.
    await by('addDiaryQuickAction', 'album', 'album')(person, language)
    // The pictures are found by their file names, such as `pier-wide.webp`, so the device's album
    // must contain photos with these names.
    for (const photo of ['pier', 'lake', 'coffee']) await person.taps(`${photo}-wide.webp`)
  },
  'editor-place': by('addDiaryQuickAction', 'location', 'gotIt'),
  'editor-record': by('addDiaryQuickAction', 'record'),
  'editor-link': by('addDiaryQuickAction', 'editToolbarRichTextButton', 'editorSuperLink'),
  'editor-stars': by('addDiaryQuickAction', 'rating'),
  'editor-weather': by('addDiaryQuickAction', 'weather'),
  moods: by('addDiaryQuickAction', 'mood', 'manage'),
  'editor-words': by('addDiaryQuickAction', 'editToolbarRichTextButton'),
  dividers: async (person, language) => {
    await by('addDiaryQuickAction', 'editToolbarRichTextButton', 'divider')(person, language)
    // Adds two dividers one after the other. The first is the same in both languages, the second
    // contains words.
    for (const divider of language === 'en'
      ? ['~ ~ ~', '· the same evening ·']
      : ['~ ~ ~', '· 同一个晚上 ·']) {
      await person.types(divider, texts.customDividerContent[language])
      await person.taps(texts.add[language])
    }
  },
  themes: by('sideDrawer', 'customTheme'),
  'theme-edit': by('sideDrawer', 'customTheme', 'addTheme'),
  'theme-preview': async (person, language) => {
    await by('sideDrawer', 'customTheme', 'addTheme')(person, language)
    await person.page.waitForTimeout(500)
    // Swipes 310 pixels to the left, from x = 350 to x = 40, at an unchanged height of 500. The
    // pause before it lets the page settle.
    await person.drags([350, 500], [40, 500])
  },
  'theme-colour': by('sideDrawer', 'customTheme', 'addTheme', 'themeCard'),
  'theme-market': by('sideDrawer', 'customTheme', 'themeMarket'),
  'theme-post': async (person, language) => {
    await by('sideDrawer', 'customTheme')(person, language)
    // Each theme has its own menu button, whose name begins with that of the theme. The words for
    // more actions alone wouldn't tell which theme is meant.
    await person.taps(`${language === 'en' ? 'Blue' : '蓝'}, ${texts.moreActions[language]}`)
    await person.taps(texts.submitTheme[language])
  },
  'template-market': by('sideDrawer', 'template', 'templateMarket'),
  'template-preview': by('sideDrawer', 'template', 'templateMarket', 'preview'),
  'template-post': by('sideDrawer', 'template', 'templateMarket', 'templateContribution'),
  fonts: by('settings', 'ui', 'font'),
  'fonts-choose': by('settings', 'ui', 'font', 'fontStyle'),
  'gallery-font': gallery('NavigationHelper', 'goSelectFontInfo'),
  templates: by('sideDrawer', 'template'),
  'template-edit': async (person, language) => {
    await by('sideDrawer', 'template')(person, language)
    // The row is found by the title of a template, which isn't in `texts`, so the two must be
    // changed together.
    await person.taps(language === 'en' ? 'Your daily report is waiting' : '今日日报，等你来写')
  },
  'editor-template': by('addDiaryQuickAction', 'template'),
  'editor-font-size': by('addDiaryQuickAction', 'editToolbarRichTextButton', 'editorFontSize'),
  'editor-buttons': by('settings', 'ui', 'editPage', 'functionButtonSizeOrder'),
  'editor-words-order': by('settings', 'ui', 'editPage', 'buttonOrder'),
  'editor-tags': by('addDiaryQuickAction', 'tags'),
  settings: by('settings'),
  'settings-basic': by('settings', 'ui'),
  icons: by('settings', 'ui', 'appIcon'),
  widgets: by('settings', 'ui', 'widget'),
  'widget-page': async ({ page }) => {
    // This page is opened by its address instead of by taps. A path that begins with a slash
    // replaces the current one and keeps the host and port.
    await page.goto(new URL('/widgets', page.url()).href)
    await page.getByRole('link').last().waitFor()
  },
  'widgets-bar': by('settings', 'ui', 'widget', 'barSummaryStatistics', 'useDefaultStyle'),
  'widgets-heat': by('settings', 'ui', 'widget', 'calendarHeatmap'),
  'widgets-moods': by('settings', 'ui', 'widget', 'calendarMood'),
  'widgets-images': by('settings', 'ui', 'widget', 'calendarImage'),
  'widgets-image': by('settings', 'ui', 'widget', 'imageWidget'),
  'widgets-sign': by('settings', 'ui', 'widget', 'signAdd'),
  'settings-editor': by('settings', 'ui', 'editPage'),
  'settings-images': by('settings', 'ui', 'imageTab'),
  'image-picker': by('settings', 'ui', 'imageTab', 'imagePicker'),
  'link-options': async (person, language) => {
    await by('addDiaryQuickAction', 'editToolbarRichTextButton', 'editorLink')(person, language)
    await person.types('https://kitchen.test/pears', texts.linkAddress[language])
    // Saving is necessary because the link is then clicked in a card, not in the editor. The new
    // entry stays in the diary for the pages that follow.
    await by('done', 'save')(person, language)
    await person.page.locator('article a').first().click()
  },
  'settings-language': by('settings', 'ui', 'language'),
  export: by('settings', 'dataManagement', 'export'),
  'export-format': by('settings', 'dataManagement', 'export', 'exportFormat'),
  'export-files': by('settings', 'dataManagement', 'export', 'fileSplit'),
  'export-html': by('settings', 'dataManagement', 'exportPdfTitle'),
  'export-html-month': by('settings', 'dataManagement', 'exportPdfTitle', 'startMonth'),
  import: by('settings', 'dataManagement', 'importFromThirdPartyMarkdown'),
  'recycle-bin': by('settings', 'recycleBin'),
  'home-background': by('settings', 'ui', 'homePage', 'homePageBackground'),
  'home-settings': by('settings', 'ui', 'homePage'),
  'card-settings': by('settings', 'ui', 'diaryCard'),
  'comment-style': by('settings', 'ui', 'diaryCard', 'commentStyle'),
  'comment-button': by('settings', 'ui', 'diaryCard', 'commentInfo'),
  theme: by('settings', 'ui', 'theme'),
  about: by('settings', 'about'),
  questions: by('settings', 'qA'),
  'usage-guide': by('settings', 'about', 'usageGuide'),
  changes: by('settings', 'about', 'version'),
  'changes-share': async (person, language) => {
    await by('settings', 'about', 'version')(person, language)
    // The text must match the version heading and occur once on the page, because Playwright
    // refuses to click when several elements fit.
    await person.page.getByText('Version 1.0.0').dblclick()
  },
  tools: by('settings', 'about', 'versionTool'),
  storage: by('settings', 'about', 'versionTool', 'cacheManage'),
  'unused-files': async (person, language) => {
    await views.storage?.(person, language)
    await person.page.getByText(texts.imageDir[language]).click()
  },
  errors: by('settings', 'about', 'errorLog'),
  diagnostics: by('settings', 'about', 'diagnosticInformation'),
  data: by('settings', 'dataManagement'),
  'data-notes': by('settings', 'dataManagement', 'syncNotesTitle'),
  'sync-webdav': by('settings', 'dataManagement', 'webDavSync'),
  'sync-aliyun': by('settings', 'dataManagement', 'aliYunDriveSyncTitle'),
  'sync-interval': by('settings', 'dataManagement', 'webDavSync', 'autoSyncIntervalTitle'),
  'sync-local': by('settings', 'dataManagement', 'localBackup'),
  'sync-log': backedUp('viewLogTitle'),
  snapshots: backedUp('restoreSpecificDatabaseFile'),
  'sync-sheet': async (person, language) => {
    // Here the row to open after the backup is the back button, which leaves the page of the local
    // backup.
    await backedUp('back')(person, language)
    // Closes the pages data management and settings, and the sidebar.
    for (let page = 0; page < 3; page++) await person.goesBack()
    await person.taps(texts.syncSuccess[language])
  },
  account: async ({ page }, language) => {
    await page.getByRole('button', { name: texts.sideDrawer[language] }).click()
    // The account is found by its place, as the first button of the drawer's navigation, so a
    // button added above it would be taken instead.
    await page.locator('nav button').first().click()
  },
  'sign-in': async (person, language) => {
    // The pages for accounts build on each other: `account`, `sign-in`, `sign-up`,
    // `account-delete`. A change to one of them affects all that follow.
    await views.account?.(person, language)
    await person.taps(texts.login[language])
  },
  'password-reset': async (person, language) => {
    await views['sign-in']?.(person, language)
    await person.taps(texts.forgotPassword[language])
  },
  'sign-up': async (person, language) => {
    await views['sign-in']?.(person, language)
    await person.taps(texts.register[language])
  },
  nearby: by('settings', 'dataManagement', 'quickDeviceSwitch'),
  'gallery-rows': gallery('AppListTile'),
  'gallery-buttons': gallery('AppButton'),
  'gallery-green': gallery('AppTheme'),
  'gallery-blue': gallery('AppTheme', 'AppTheme', 'AppButton'),
  'gallery-small-views': gallery('DeleteChip'),
  'gallery-placeholders': gallery('CommonPlaceholder'),
  'gallery-wheels': gallery('CupertinoDatePicker'),
  'gallery-pictures': gallery('DiaryImage'),
  'cards-normal': cards('card'),
  'cards-without-words': cards('card', ['Found this in my own book', '在自己译的书里翻到这片叶子']),
  'cards-long': cards('card', ['What I never wrote down', '这个夏天没有写下来的事']),
  'cards-film': cards('card', ['A cold. Ola put soup', '感冒了。奥拉把汤']),
  'cards-group': cards('card', hut),
  'cards-big-image': cards('insCard'),
  'cards-timeline': cards('timelineTop'),
  'cards-magazine': cards('magazineCard'),
  'cards-news': cards('newsCard'),
  'cards-borderless': cards('expandedCard'),
  'cards-review': cards('randomReview'),
  'gallery-layers': gallery('NavigationHelper'),
  'gallery-dialog': gallery('NavigationHelper', 'showThreeButtonsWarn'),
  'gallery-edit': gallery('NavigationHelper', 'showEditDialog'),
  'gallery-date': gallery('NavigationHelper', 'showAppDatePicker'),
  'gallery-month': gallery('NavigationHelper', 'selectMonth'),
  'gallery-color': gallery('NavigationHelper', 'pickColor'),
  'gallery-tag-color': gallery('NavigationHelper', 'pickTagColor'),
  'lock-settings': by('settings', 'ui', 'appLock'),
  'lock-new': async (person, language) => {
    await by('settings', 'ui', 'appLock', 'appPasswordLock')(person, language)
    // Three of the four digits of 0427, so the page is shown with the code still incomplete.
    // `unlock` goes on from exactly this state.
    await dial(person, '042')
  },
  'welcome-calendar': by('settings', 'onboardingDebug'),
  'welcome-theme': welcome(1),
  'welcome-tags': welcome(2),
  'welcome-features': welcome(3),
  consent: beforeConsent,
  closed: async (person, language) => {
    // The wait for the dialog in `beforeConsent` ensures that the button to disagree is there.
    await beforeConsent(person)
    await person.taps(texts.disagreeAndExit[language])
  },
  // From here on the user has an account.
  'account-delete': async (person, language) => {
    await views['sign-up']?.(person, language)
    const fields = person.page.locator('form input')
    // The fields are filled by their order in the form, so the position of each text is its index.
    // The last two fields get the same text because they must agree.
    for (const [index, text] of ['nora@aldersea.org', 'NorasWords', 'NorasWords'].entries()) {
      await fields.nth(index).fill(text)
    }
    await person.presses('Enter')
    // This button appears only for a user who is signed in, so the tap also waits for the
    // registration to succeed.
    await person.taps(texts.deactivateAccount[language])
  },
  // From here on the diary has a lock.
  unlock: async (person, language) => {
    await views['lock-new']?.(person, language)
    // The 7 completes the 042 entered by `lock-new`, and 0427 then repeats the whole code to
    // confirm it.
    await dial(person, '70427')
    await person.reloads()
    // After the reload the diary asks for the code. Two digits leave it locked, so a page added
    // after this one would have to enter the code first.
    await dial(person, '04')
  },
}
