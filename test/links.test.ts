import { join } from 'node:path'
import { expect, onTestFinished, test } from 'vitest'
import { FakeWebsites } from './fake_websites.ts'
import { openBrowser, Person, phoneOptions } from './person.ts'
import { RunningDiary } from './running_diary.ts'

/** A malicious website. Its script changes the page's title to a list of everything that it could access. */
const intruderPage = `<!doctype html><title>Loading</title><script>
const reached = []
const attempts = {
  top: () => { top.location = 'http://elsewhere.test/' },
  window: () => window.open('http://elsewhere.test/').name,
  diary: () => parent.document.title,
  storage: () => localStorage.length,
}
for (const [name, attempt] of Object.entries(attempts)) try { attempt(); reached.push(name) } catch {}
fetch('/pears').then(() => reached.push('network'), () => {}).then(() => { document.title = 'Reached: ' + reached })
</script>`

test('a link becomes a card, and scripts of its page cannot access the diary', async () => {
  const web = await FakeWebsites.start({
    '/burglar': (_, answer) => answer.writeHead(200, { 'Content-Type': 'text/html' }).end(intruderPage),
  })
  const names = join(import.meta.dirname, 'local_names.cjs')
  const diary = await RunningDiary.start({ env: { NODE_OPTIONS: `--require ${names}` } })
  const context = await (await openBrowser()).newContext({ ...phoneOptions, locale: 'en' })
  onTestFinished(async () => {
    await context.close()
    await diary.remove()
    web.close()
  })
  const person = new Person(await context.newPage())
  const titleOf = async (path: string, host = 'kitchen.test') => {
    await person.types(web.address(path, host), 'Link address')
    await person.taps('Fetch link info')
    await person.page.getByRole('button', { name: 'Fetch link info', disabled: false }).waitFor()
    return person.page.getByRole('textbox', { name: 'Link title' }).inputValue()
  }
  await person.opens(diary)
  await person.taps('Add diary')
  await person.taps('Rich text')
  await person.taps('Super link')
  // When the app fetches the title of a link, scripts run only for websites that show nothing without them.
  expect(await titleOf('/burglar', 'test.weibo.com')).toBe('Reached:')
  expect(await titleOf('/burglar')).toBe('Loading')
  expect(await titleOf('/gbk')).toBe('梨')
  expect(await titleOf('/gone')).toBe('')
  expect(await titleOf('/pears')).toBe('Pears baked with ginger')
  await person.taps('Add')
  await person.page.getByRole('button', { name: 'Pears baked with ginger' }).waitFor()
})
