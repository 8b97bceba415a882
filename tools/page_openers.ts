/*
 * Maps the name of each page to a function that leads a person there in the given language.
 * Builders such as `tap`, `homeMenu` and `gallery` return these functions without touching the
 * page yet; ways that need typing, dragging or special waits are written out. Longer ways call
 * other entries of `pageOpeners`, so a change to one also moves those that build on it. Some
 * openers leave something changed, such as a layout, an account or a lock, so the order of the
 * entries matters to a caller that runs them one after another.
 */
import type { DiaryCardType } from '#common/records/entries/diary_card_type.ts'
import { allTexts } from '#common/texts/all_texts.ts'
import type { Language } from '#common/texts/language.ts'
import type { Person } from '../test/person.ts'
import type { BilingualText } from './sample/written_entries.ts'

/**
 * The language must be the one that the page shows, because controls are found by their texts and
 * accessible names.
 */
type Open = (person: Person, language: Language) => Promise<void>

/** Taps the buttons and rows with these texts one after another. */
function tap(...keys: (keyof typeof allTexts)[]): Open {
  // The taps are awaited in turn, since a text may appear only after the tap before it:
  // `tap('sideDrawer', 'thatDay')` opens the sidebar first and then taps a row in it. Without
  // keys, as for `home`, nothing happens.
  return async (person, language) => {
    for (const key of keys) {
      if (key === 'settings') await person.opensSettings()
      else await person.taps(allTexts[key][language])
    }
  }
}

/**
 * Opens the menu of the home page and taps these rows one after another. The accessible names of the rows contain more than
 * these texts.
 */
function homeMenu(...keys: (keyof typeof allTexts)[]): Open {
  return async ({ page }, language) => {
    // Limited to the header, because Playwright matches a part of the name here, and buttons
    // elsewhere can contain the same text, as those of the themes do in `theme-post`.
    await page.locator('header').getByRole('button', { name: allTexts.moreActions[language] }).click()
    // If the page behind the menu also has a button with this text, `last()` takes the one that
    // comes later in the document.
    for (const key of keys) await page.getByRole('button', { name: allTexts[key][language] }).last().click()
  }
}

/** Opens the menu of the first entry's card and taps these rows one after another. */
function cardMenu(...keys: (keyof typeof allTexts)[]): Open {
  return async (person, language) => {
    // The right click lands 60 px from the left and top edges of the card, not in its centre,
    // where Playwright clicks by default.
    await person.page
      .locator('article')
      .first()
      .click({ button: 'right', position: { x: 60, y: 60 } })
    await tap(...keys)(person, language)
  }
}

/** Makes a local backup, and then taps this button or row. */
function afterBackup(key: keyof typeof allTexts): Open {
  return async (person, language) => {
    await tap('settings', 'dataManagement', 'localBackup', 'manualBackupTitle')(person, language)
    // Waits for a visible text that ends in a time, such as " 09:41", as a sign that the backup is
    // listed. Without this, the last tap could come too early.
    await person.page
      .getByText(/ \d\d:\d\d$/)
      .locator('visible=true')
      .last()
      .waitFor()
    await person.taps(allTexts[key][language])
  }
}

/**
 * Opens the controls gallery and taps a tab and then these rows. Their texts are names from the code, so they are the same in
 * both languages.
 */
function gallery(...names: string[]): Open {
  return async (person) => {
    await person.opensGallery()
    for (const name of names) await person.taps(name)
  }
}

/** Opens a list of entries in this card style, scrolled to the entry that begins with `from`. */
function cards(style: DiaryCardType, from?: BilingualText): Open {
  return async (person, language) => {
    await gallery('DiariesView', style)(person, language)
    if (!from) return
    // Texts are pairs with English at index 0 and Chinese at index 1. The beginning of an entry is
    // enough, since `getByText` also finds a part of a text.
    const entry = person.page.getByText(from[language === 'en' ? 0 : 1]).first()
    // Scrolls the list by half a screen at a time, so that no entry is skipped on a busy machine.
    const list = person.page.locator('[data-long-list]').last()
    // An entry far down may not be in the document yet, so this scrolls until it appears. No count
    // ends the loop, so `from` must begin an entry that the list contains.
    while ((await entry.count()) === 0) {
      await list.evaluate((element) => element.scrollBy(0, element.clientHeight / 2))
      await person.waits(100)
    }
    // Goes to the `article` around the text, so that the top of the whole card is aligned with the
    // view and not the line that was found.
    await entry.evaluate((words) => words.closest('article')?.scrollIntoView())
  }
}

/** Opens the first steps for new users and taps “Next” this many times. */
function firstSteps(steps: number): Open {
  return async (person, language) => {
    await tap('settings', 'onboardingDebug')(person, language)
    // Counts taps and not pages: 1 ends on the second page, and 3 on the fourth.
    for (let step = 0; step < steps; step++) await person.taps(allTexts.onboardingNext[language])
  }
}

/** Makes the page believe that the user hasn't agreed to the privacy notice. */
async function beforeConsent(person: Person): Promise<void> {
  // Only sockets that open after this call go through the route, hence the reload below. The
  // pattern matches every address.
  await person.page.routeWebSocket(/./, (line) => {
    const core = line.connectToServer()
    // With a handler set, Playwright no longer forwards the server's messages itself, so each one
    // has to be sent on, changed or not. The backslash belongs to the searched text, because the
    // setting arrives as JSON inside a JSON string.
    core.onMessage((message) =>
      line.send(String(message).replace('agreePrivacy\\":true', 'agreePrivacy\\":false')),
    )
  })
  await person.reloads()
  await person.page.getByRole('dialog').waitFor()
}

const enterCode = async (person: Person, code = '0427') => {
  // Digits are tapped one by one, so the string may stop within a code or run across two, as in
  // `unlock`.
  for (const digit of code) await person.taps(digit)
}

/**
 * `editor-entry` searches for this title and `cards-group` scrolls to it, so it must stay the same
 * as in the sample diary.
 */
const hut: BilingualText = ['Last night at the hut', '木屋的最后一晚']

/** All pages of the app, and how to reach each from the home page. A new page must be added here. */
export const pageOpeners: Readonly<Record<string, Open>> = {
  home: tap(),
  drawer: async (person, language) => {
    await tap('sideDrawer')(person, language)
    // Waits until the mood balls in the sidebar rest.
    await person.page.waitForTimeout(3500)
  },
  'five-years': tap('sideDrawer', 'fiveYearDiary'),
  'that-day': tap('sideDrawer', 'thatDay'),
  'home-more': homeMenu(),
  'star-order': async (person, language) => {
    await tap('sideDrawer', 'starDiary')(person, language)
    await homeMenu('homeMoreOrderAndFilter')(person, language)
  },
  'calendar-style': homeMenu('calendarConfig'),
  covers: homeMenu('calendarConfig', 'calendarImage'),
  'card-style': homeMenu('cardStyle'),
  'tags-drawer': tap('allTags'),
  'album-flow': tap('photoAlbum'),
  'album-filter': tap('photoAlbum', 'filter'),
  // Also changes the album's layout for all pages that follow in this list.
  album: tap('photoAlbum', 'imageLayout'),
  editor: tap('addDiaryQuickAction'),
  'editor-entry': async (person, language) => {
    const title = hut[language === 'en' ? 0 : 1]
    await tap('search')(person, language)
    await person.types(title)
    await person.presses('Enter')
    // Takes only a visible match, since a page behind the search results may still have the same
    // entry in the document.
    await person.page.locator('article').getByText(title).locator('visible=true').click()
    await person.page.getByRole('textbox', { name: allTexts.diaryInputPlaceholder[language] }).waitFor()
  },
  'media-group': async (person, language) => {
    // TypeScript regards any name in this record as possibly missing, hence the `?.`. A renamed
    // entry would be skipped here without an error, so calls like this one must be renamed with
    // it.
    await pageOpeners['editor-entry']?.(person, language)
    await person.page.locator('[contenteditable] img').first().click()
  },
  photo: async ({ page }) => {
    // Leaves out pages that are `inert` behind another one. This lets the opener start from the
    // home page as well as from the album, where `detail` calls it.
    await page.locator('main:not([inert]) button img').first().click()
    await page.waitForTimeout(500)
    // Aims at a point and not at an element, so Playwright has no target to wait for. The pause
    // before it fills that gap, and the coordinates rely on the size of the screen.
    await page.mouse.click(195, 420)
  },
  detail: async (person, language) => {
    await tap('photoAlbum')(person, language)
    await pageOpeners.photo?.(person, language)
    await person.taps(allTexts.checkOriginDiary[language])
  },
  'multi-select': async (person, language) => {
    const cards = person.page.locator('article')
    await cards.first().click({ button: 'right', position: { x: 60, y: 60 } })
    await person.taps(allTexts.multiSelect[language])
    // The button in the card has the same text as the menu row tapped before, so it is looked for
    // within the card.
    await cards.first().getByRole('button', { name: allTexts.multiSelect[language] }).click()
  },
  review: tap('sideDrawer', 'randomMemory'),
  'review-filter': tap('sideDrawer', 'randomMemory', 'filter'),
  'review-pictures': async (person, language) => {
    await tap('sideDrawer', 'randomMemory', 'filter', 'imageReview', 'confirm')(person, language)
  },
  statistics: tap('statistical'),
  'statistics-year': async (person, language) => {
    await tap('statistical', 'yearly')(person, language)
    await person.page.waitForTimeout(400)
    await person.page.touchscreen.tap(282, 480)
  },
  'statistics-total': tap('statistical', 'total'),
  share: cardMenu('share'),
  'share-five-years': async (person, language) => {
    await tap('sideDrawer', 'fiveYearDiary')(person, language)
    // `homeMenu` uses the header of whichever page is open, here that of the five-year diary.
    await homeMenu('shareCurrentPage')(person, language)
  },
  month: async (person, language) => {
    await homeMenu('shareCalendar')(person, language)
    await person.page.waitForTimeout(3000)
  },
  year: async (person, language) => {
    await tap('sideDrawer')(person, language)
    // The year is fixed, so the sidebar has to offer 2026. The search stays within the dialog,
    // because a button elsewhere could begin with the same digits.
    await person.page.getByRole('dialog').getByRole('button', { name: /^2026/ }).click()
  },
  'year-settings': async (person, language) => {
    await pageOpeners.year?.(person, language)
    await person.taps(allTexts.displaySettings[language])
  },
  'year-days': async (person, language) => {
    await pageOpeners.year?.(person, language)
    await person.taps('12×31')
  },
  'year-balls': async (person, language) => {
    await pageOpeners.year?.(person, language)
    await person.taps(allTexts.yearBall[language])
    await person.page.waitForTimeout(3000)
  },
  'share-content': cardMenu('share', 'shareConfig'),
  'share-colour': cardMenu('share', 'gradientSettings', 'useGradient'),
  search: tap('search'),
  'search-found': async (person, language) => {
    await tap('search')(person, language)
    await person.types(language === 'en' ? 'Mum' : '妈妈')
    await person.presses('Enter')
    await person.page.locator('mark').first().waitFor()
  },
  'search-filter': tap('search', 'searchQuickOptions'),
  // The name of the button only begins with this text, hence the pattern with `^` instead of a
  // plain tap.
  comments: ({ page }, language) =>
    page
      .getByRole('button', { name: new RegExp(`^${allTexts.comment[language]}`) })
      .first()
      .click(),
  'editor-mood': tap('addDiaryQuickAction', 'mood', 'mapleMood'),
  'editor-pictures': tap('addDiaryQuickAction', 'album'),
  'editor-album': async (person, language) => {
    await tap('addDiaryQuickAction', 'album', 'album')(person, language)
    for (const photo of ['pier', 'lake', 'coffee']) await person.taps(`${photo}-wide.webp`)
  },
  'editor-place': tap('addDiaryQuickAction', 'location', 'gotIt'),
  'editor-record': tap('addDiaryQuickAction', 'record'),
  'editor-link': tap('addDiaryQuickAction', 'editToolbarRichTextButton', 'editorSuperLink'),
  'editor-stars': tap('addDiaryQuickAction', 'rating'),
  'editor-weather': tap('addDiaryQuickAction', 'weather'),
  moods: tap('addDiaryQuickAction', 'mood', 'manage'),
  'editor-words': tap('addDiaryQuickAction', 'editToolbarRichTextButton'),
  dividers: async (person, language) => {
    await tap('addDiaryQuickAction', 'editToolbarRichTextButton', 'divider')(person, language)
    for (const divider of language === 'en'
      ? ['~ ~ ~', '· the same evening ·']
      : ['~ ~ ~', '· 同一个晚上 ·']) {
      // The second argument names the field to type into. Each divider is added before the next
      // one is typed, because they share that field.
      await person.types(divider, allTexts.customDividerContent[language])
      await person.taps(allTexts.add[language])
    }
  },
  themes: tap('sideDrawer', 'customTheme'),
  'theme-edit': tap('sideDrawer', 'customTheme', 'addTheme'),
  'theme-preview': async (person, language) => {
    await tap('sideDrawer', 'customTheme', 'addTheme')(person, language)
    await person.page.waitForTimeout(500)
    // Moves 310 px to the left, from x = 350 to 40, at a constant height of 500. A drag by
    // coordinates waits for no element, so the pause before it gives the page time to open.
    await person.drags([350, 500], [40, 500])
  },
  'theme-colour': tap('sideDrawer', 'customTheme', 'addTheme', 'themeCard'),
  'theme-market': tap('sideDrawer', 'customTheme', 'themeMarket'),
  'theme-post': async (person, language) => {
    await tap('sideDrawer', 'customTheme')(person, language)
    // The name of the button starts with that of its theme, "Blue, " in English, which tells it
    // apart from the same button of other themes.
    await person.taps(`${language === 'en' ? 'Blue' : '蓝'}, ${allTexts.moreActions[language]}`)
    await person.taps(allTexts.submitTheme[language])
  },
  'template-market': tap('sideDrawer', 'template', 'templateMarket'),
  'template-preview': tap('sideDrawer', 'template', 'templateMarket', 'preview'),
  'template-post': tap('sideDrawer', 'template', 'templateMarket', 'templateContribution'),
  fonts: tap('settings', 'ui', 'font'),
  'fonts-choose': tap('settings', 'ui', 'font', 'fontStyle'),
  'gallery-font': gallery('NavigationHelper', 'goSelectFontInfo'),
  templates: tap('sideDrawer', 'template'),
  'template-edit': async (person, language) => {
    await tap('sideDrawer', 'template')(person, language)
    await person.taps(language === 'en' ? 'Your daily report is waiting' : '今日日报，等你来写')
  },
  'editor-template': tap('addDiaryQuickAction', 'template'),
  'editor-font-size': tap('addDiaryQuickAction', 'editToolbarRichTextButton', 'editorFontSize'),
  'editor-buttons': tap('settings', 'ui', 'editPage', 'functionButtonSizeOrder'),
  'editor-words-order': tap('settings', 'ui', 'editPage', 'buttonOrder'),
  'editor-tags': tap('addDiaryQuickAction', 'tags'),
  settings: tap('settings'),
  'settings-basic': tap('settings', 'ui'),
  icons: tap('settings', 'ui', 'appIcon'),
  widgets: tap('settings', 'ui', 'widget'),
  'widget-page': async ({ page }) => {
    // Resolves the path against the current address, which keeps the host and port. This page is
    // opened by its address and not by taps.
    await page.goto(new URL('/widgets', page.url()).href)
    await page.getByRole('link').last().waitFor()
  },
  'widgets-bar': tap('settings', 'ui', 'widget', 'barSummaryStatistics', 'useDefaultStyle'),
  'widgets-heat': tap('settings', 'ui', 'widget', 'calendarHeatmap'),
  'widgets-moods': tap('settings', 'ui', 'widget', 'calendarMood'),
  'widgets-images': tap('settings', 'ui', 'widget', 'calendarImage'),
  'widgets-image': tap('settings', 'ui', 'widget', 'imageWidget'),
  'widgets-sign': tap('settings', 'ui', 'widget', 'signAdd'),
  'settings-editor': tap('settings', 'ui', 'editPage'),
  'settings-images': tap('settings', 'ui', 'imageTab'),
  'image-picker': tap('settings', 'ui', 'imageTab', 'imagePicker'),
  'link-options': async (person, language) => {
    await tap('addDiaryQuickAction', 'editToolbarRichTextButton', 'editorLink')(person, language)
    await person.types('https://kitchen.test/pears', allTexts.linkAddress[language])
    await tap('done', 'save')(person, language)
    // The link is clicked in a card and not in the editor, so the entry has to be saved first.
    await person.page.locator('article a').first().click()
  },
  'settings-language': tap('settings', 'ui', 'language'),
  export: tap('settings', 'dataManagement', 'export'),
  'export-format': tap('settings', 'dataManagement', 'export', 'exportFormat'),
  'export-files': tap('settings', 'dataManagement', 'export', 'fileSplit'),
  'export-html': tap('settings', 'dataManagement', 'exportPdfTitle'),
  'export-html-month': tap('settings', 'dataManagement', 'exportPdfTitle', 'startMonth'),
  import: tap('settings', 'dataManagement', 'importFromThirdPartyMarkdown'),
  'recycle-bin': tap('settings', 'recycleBin'),
  'home-background': tap('settings', 'ui', 'homePage', 'homePageBackground'),
  'home-settings': tap('settings', 'ui', 'homePage'),
  'card-settings': tap('settings', 'ui', 'diaryCard'),
  'comment-style': tap('settings', 'ui', 'diaryCard', 'commentStyle'),
  'comment-button': tap('settings', 'ui', 'diaryCard', 'commentInfo'),
  theme: tap('settings', 'ui', 'theme'),
  about: tap('settings', 'about'),
  questions: tap('settings', 'qA'),
  'usage-guide': tap('settings', 'about', 'usageGuide'),
  changes: tap('settings', 'about', 'version'),
  'changes-share': async (person, language) => {
    await tap('settings', 'about', 'version')(person, language)
    await person.page.getByText('Version 1.0.0').dblclick()
  },
  tools: tap('settings', 'about', 'versionTool'),
  storage: tap('settings', 'about', 'versionTool', 'cacheManage'),
  'unused-files': async (person, language) => {
    await pageOpeners.storage?.(person, language)
    await person.page.getByText(allTexts.imageDir[language]).click()
  },
  errors: tap('settings', 'about', 'errorLog'),
  diagnostics: tap('settings', 'about', 'diagnosticInformation'),
  data: tap('settings', 'dataManagement'),
  'data-notes': tap('settings', 'dataManagement', 'syncNotesTitle'),
  'sync-webdav': tap('settings', 'dataManagement', 'webDavSync'),
  'sync-aliyun': tap('settings', 'dataManagement', 'aliYunDriveSyncTitle'),
  'sync-interval': tap('settings', 'dataManagement', 'webDavSync', 'autoSyncIntervalTitle'),
  'sync-local': tap('settings', 'dataManagement', 'localBackup'),
  'sync-log': afterBackup('viewLogTitle'),
  snapshots: afterBackup('restoreSpecificDatabaseFile'),
  'sync-sheet': async (person, language) => {
    // The last tap of `afterBackup` is on 'back' here, which leaves the backup page. The three
    // steps below then lead home, where the text for a successful sync is tapped.
    await afterBackup('back')(person, language)
    // Closes the pages data management and settings, and the sidebar.
    for (let page = 0; page < 3; page++) await person.goesBack()
    await person.taps(allTexts.syncSuccess[language])
  },
  account: async ({ page }, language) => {
    await page.getByRole('button', { name: allTexts.sideDrawer[language] }).click()
    await page.locator('nav button').first().click()
  },
  'sign-in': async (person, language) => {
    await pageOpeners.account?.(person, language)
    await person.taps(allTexts.login[language])
  },
  'password-reset': async (person, language) => {
    await pageOpeners['sign-in']?.(person, language)
    await person.taps(allTexts.forgotPassword[language])
  },
  'sign-up': async (person, language) => {
    await pageOpeners['sign-in']?.(person, language)
    await person.taps(allTexts.register[language])
  },
  nearby: tap('settings', 'dataManagement', 'quickDeviceSwitch'),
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
  'lock-settings': tap('settings', 'ui', 'appLock'),
  'lock-new': async (person, language) => {
    await tap('settings', 'ui', 'appLock', 'appPasswordLock')(person, language)
    // Stops one digit before the code is complete, so the page stays open with three digits
    // entered. `unlock` goes on from this state.
    await enterCode(person, '042')
  },
  'welcome-calendar': tap('settings', 'onboardingDebug'),
  'welcome-theme': firstSteps(1),
  'welcome-tags': firstSteps(2),
  'welcome-features': firstSteps(3),
  consent: beforeConsent,
  closed: async (person, language) => {
    // The button that disagrees belongs to the privacy dialog, so the dialog has to be brought
    // back first.
    await beforeConsent(person)
    await person.taps(allTexts.disagreeAndExit[language])
  },
  // Creates an account, which the user also has on all pages that follow in this list.
  'account-delete': async (person, language) => {
    await pageOpeners['sign-up']?.(person, language)
    const fields = person.page.locator('form input')
    // The fields are filled by their position in the form, so the order of these texts must follow
    // that of the inputs. The last two get the same text.
    for (const [index, text] of ['nora@aldersea.org', 'NorasWords', 'NorasWords'].entries()) {
      await fields.nth(index).fill(text)
    }
    await person.presses('Enter')
    await person.taps(allTexts.deactivateAccount[language])
  },
  // Must be the last page in this list, because it gives the diary a lock.
  unlock: async (person, language) => {
    await pageOpeners['lock-new']?.(person, language)
    // The 7 completes the code 0427 that `lock-new` began with 042, and the other four digits
    // enter it a second time.
    await enterCode(person, '70427')
    await person.reloads()
    // After the reload the diary is locked. Two of the four digits leave it so, with the code half
    // entered.
    await enterCode(person, '04')
  },
}
