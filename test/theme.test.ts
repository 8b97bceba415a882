import { expect } from 'vitest'
import { journey } from './journey.ts'
import type { Person } from './person.ts'

/** What lies under everything, and the colour that the diary grows from. */
const look = ({ page }: Person) =>
  page.evaluate(() => [
    getComputedStyle(document.body).backgroundColor,
    getComputedStyle(document.documentElement).getPropertyValue('--primary'),
  ])

journey(
  'a colour and a brightness are there at once, and again after a restart',
  async ({ person, diary }) => {
    const openTheme = async () => {
      await person.opensSettings()
      await person.taps('Theme')
    }
    await openTheme()
    expect(await look(person)).toEqual(['rgb(246, 246, 246)', '#ff5e03ff'])
    await person.taps('竹绿')
    await person.taps('Dark mode')
    const chosen = ['rgb(14, 14, 15)', '#1ba784ff']
    expect(await look(person)).toEqual(chosen)

    await diary.stop()
    await diary.start()
    await person.opens(diary)
    await openTheme()
    expect(await look(person)).toEqual(chosen)
    expect(await person.page.getByRole('radio', { name: '竹绿' }).isChecked()).toBe(true)
    await person.taps('Follow system')
    expect(await look(person)).toEqual(['rgb(246, 246, 246)', '#1ba784ff'])
  },
)
