import { readFile } from 'node:fs/promises'
import { join } from 'node:path'
import { expect } from 'vitest'
import { test } from './journey.ts'
import { Person } from './person.ts'

const lost = 'The diary has stopped.'

test('a second tab takes the diary over, and the first can take it back', async ({
  diary,
  browser,
  person,
}) => {
  await person.opensSettings('Appearance')
  const second = new Person(await browser.newPage())
  await second.opens(diary)
  await second.sees('Try drag down current page')
  await person.sees('The diary is open in another tab')

  await person.taps('Use it here')
  await second.sees('The diary is open in another tab')
  await person.taps('Language')
  await person.sees('Chinese')
})

test('when the core ends the page says so, and goes on by itself', async ({ diary, person }) => {
  await person.opensSettings('Appearance')
  await diary.stop('SIGKILL')
  await person.sees(lost)

  // What is chosen meanwhile shows at once, and is told to the core when it is back.
  await person.taps('Language')
  await person.taps('Chinese')
  await person.sees('个性化')
  await diary.start()
  await person.seesNoMore('日记已停止运行')
  await expect
    .poll(() => readFile(join(diary.home, 'support', 'preferences.json'), 'utf8'))
    .toContain('\\"locale\\":\\"zh\\"')
})
