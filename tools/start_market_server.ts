import { passwordResetCode } from './market/market_accounts.ts'
import { MarketServer, type ServerBehaviour, serverBehaviours } from './market/market_server.ts'

/**
 * Starts a test server for the market of themes and templates, with accounts, on this computer. It keeps nothing after it ends.
 *
 * `npm run market -- slow` starts one that misbehaves: slow, failing, nonsense or refusing.
 */
export async function run([wanted = 'well']: readonly string[]): Promise<void> {
  const mood = serverBehaviours.find((mood) => mood === wanted)
  if (!mood) throw new Error(`A market can be ${serverBehaviours.join(', ')}`)
  const market = await MarketServer.start(Number(process.env.PORT || 4870))
  market.behaviour = mood satisfies ServerBehaviour
  const line = Object.entries(market.env).map((setting) => setting.join('='))
  console.log(`The market is open. Start the diary with ${line.join(' ')}`)
  console.log(`The code for a forgotten password is ${passwordResetCode}.`)
  await new Promise(() => {})
}
