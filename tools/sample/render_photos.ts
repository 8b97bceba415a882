import { readdir, readFile, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { openBrowser } from '../../test/person.ts'

const folder = join(import.meta.dirname, 'photos')

/** Sizes of the sample photos in landscape and portrait format, in px. */
const crops = { wide: { width: 2048, height: 1536 }, tall: { width: 1536, height: 2048 } }

/**
 * Renders each SVG drawing as a photo in landscape and portrait format. The photos are stored in the repository, because sample
 * diaries are also made where there is no browser.
 *
 * `node tools/run.mjs tools/sample/render_photos.ts`
 */
export async function run(): Promise<void> {
  const browser = await openBrowser()
  const drawings = (await readdir(folder)).filter((name) => name.endsWith('.svg'))
  for (const [crop, viewport] of Object.entries(crops)) {
    const page = await browser.newPage({ viewport })
    const camera = await page.context().newCDPSession(page)
    for (const drawing of drawings) {
      const svg = await readFile(join(folder, drawing), 'utf8')
      await page.setContent(
        `<style>body { margin: 0 } svg { display: block; width: 100vw; height: 100vh }</style>${svg}`,
      )
      const { data } = await camera.send('Page.captureScreenshot', { format: 'webp', quality: 80 })
      await writeFile(join(folder, drawing.replace('.svg', `-${crop}.webp`)), data, 'base64')
    }
    await page.close()
  }
  await browser.close()
}
