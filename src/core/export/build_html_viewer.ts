import { readFile } from 'node:fs/promises'
import { createRequire } from 'node:module'
import { currentLanguage } from '#common/texts/language.ts'
import { S } from '#common/texts/s.ts'
import elements from './viewer/elements.js?raw'
import entryBody from './viewer/entry_body.js?raw'
import entryElement from './viewer/entry_element.js?raw'
import icons from './viewer/icons.js?raw'
import page from './viewer/index.html?raw'
import localizedTexts from './viewer/localized_texts.js?raw'
import mediaElements from './viewer/media_elements.js?raw'
import main from './viewer/page.js?raw'
import readme from './viewer/README.md?raw'
import style from './viewer/style.css?raw'

const latinFont = '@fontsource-variable/ysabeau-office/files/ysabeau-office-latin-wght-normal.woff2'

/**
 * Characters that use the embedded Latin font: Latin letters, and the punctuation between Latin words. All others use a Chinese
 * font.
 */
const ranges = {
  'Calvorin Latin':
    'U+0000-00B6, U+00B8-00FF, U+0131, U+0152-0153, U+02BB-02BC, U+02C6, U+02DA, U+02DC, U+20AC, U+2122, U+2191, U+2193, U+2212, U+2215',
  'Calvorin Marks': 'U+00B7, U+2000-206F',
}

/** Returns the files that show an HTML export in a browser, by their paths in the archive. */
export async function buildHtmlViewer(): Promise<Readonly<Record<string, string>>> {
  const withAppName = (text: string) => text.replaceAll('{title}', S.appName)
  return {
    'index.html': withAppName(page).replace('lang="en"', `lang="${currentLanguage()}"`),
    'README.md': withAppName(readme),
    'assets/app.js': script([icons, elements, localizedTexts, mediaElements, entryBody, entryElement, main]),
    'assets/style.css': (await fontFaces()) + style,
  }
}

/**
 * Joins JavaScript modules into one script, each after those that it needs. A web page that is opened from the disk can't load
 * modules.
 */
function script(modules: readonly string[]): string {
  const joined = modules.map((module) =>
    module.replace(/^import [^']*'[^']*'\n/gm, '').replace(/^export /gm, ''),
  )
  return `(() => {\n'use strict'\n${joined.join('\n')}\n})()\n`
}

async function fontFaces(): Promise<string> {
  const font = await readFile(createRequire(import.meta.url).resolve(latinFont), 'base64')
  return Object.entries(ranges)
    .map(
      ([family, range]) =>
        `@font-face{font-family:"${family}";src:url(data:font/woff2;base64,${font}) format("woff2");` +
        `font-weight:1 1000;size-adjust:107%;ascent-override:97%;descent-override:28%;line-gap-override:0%;unicode-range:${range}}\n`,
    )
    .join('')
}
