import { MarketServer } from '../tools/market/market_server.ts'
import { test } from './end_to_end.ts'
import { RunningDiary } from './running_diary.ts'

const visit = test.extend<{ readonly diary: RunningDiary }>({
  // biome-ignore lint/correctness/noEmptyPattern: the test runner reads from this pattern which fixtures are needed
  diary: async ({}, use) => {
    const market = await MarketServer.start()
    const diary = await RunningDiary.start({ env: market.env })
    await use(diary)
    await diary.remove()
    await market.stop()
  },
})

visit(
  'a user registers to submit a template, signs out and in, and deletes the account',
  async ({ person }) => {
    const fills = (field: string, text: string) =>
      person.page.getByRole('textbox', { name: field, exact: true }).fill(text)
    await person.taps('Sidebar')
    await person.taps('Templates')
    await person.taps('Template market')
    await person.taps('Template submission')
    await person.taps('Submit')
    await person.sees('Please sign in first')
    await person.taps('Login')
    await person.taps('Register')
    await fills('Email', 'ann@example')
    await person.taps('Register')
    await person.sees('Invalid email format')
    await fills('Email', 'ann@example.org')
    await fills('Password', 'only4Ann')
    await fills('Password Verification', 'only4Bea')
    await person.taps('Register')
    await person.sees('Passwords do not match')
    await fills('Password Verification', 'only4Ann')
    await person.taps('Register')
    await person.sees('Register Now')
    for (let page = 0; page < 3; page++) await person.goesBack()

    await person.taps('CalvorinDiary')
    await person.sees('ann@example.org')
    await person.taps('Logout')
    await person.taps('Confirm')
    await person.seesNoMore('ann@example.org')
    await person.taps('Login')
    await fills('Email', 'ann@example.org')
    await fills('Password', 'wrong')
    await person.presses('Enter')
    await person.sees('Wrong email or password')
    await fills('Password', 'only4Ann')
    await person.presses('Enter')
    await person.sees('ann@example.org')

    await person.taps('Delete account')
    await person.sees('Delete (9)')
    await person.page.getByRole('button', { name: 'Delete account', exact: true }).click({ timeout: 30_000 })
    await person.taps('Delete now')
    await person.sees('Account deleted')
    await person.sees('Login')
    await person.seesNoMore('ann@example.org')
  },
)
