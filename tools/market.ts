import { resetCode } from './market/accounts.ts'
import { MarketServer, type Mood, moods } from './market/market_server.ts'

/**
 * Opens a market for themes and templates on this computer, where one can have an account. It forgets all when it ends.
 *
 * `npm run market -- slow` opens one that is bad at it: slow, failing, nonsense or refusing.
 */
export async function run([wanted = 'well']: readonly string[]): Promise<void> {
  const mood = moods.find((mood) => mood === wanted)
  if (!mood) throw new Error(`A market can be ${moods.join(', ')}`)
  const market = await MarketServer.start(Number(process.env.PORT || 4870))
  market.mood = mood satisfies Mood
  const line = Object.entries(market.env).map((setting) => setting.join('='))
  console.log(`The market is open. Start the diary with ${line.join(' ')}`)
  console.log(`The code for a forgotten password is ${resetCode}.`)
  await new Promise(() => {})
}
