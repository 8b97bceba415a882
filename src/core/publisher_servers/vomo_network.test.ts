/*
 * Runs the account and market functions against a local market server, from setup with its address
 * to the requests it records. The first test follows one theme from submission to approval; the
 * second switches the server's behaviour and compares the reason of each error. Both start from
 * `openMarket`, which gives each call its own server, home folder and settings.
 */
import { expect, onTestFinished, test } from 'vitest'
import { classifyError } from '#common/errors/error_reason.ts'
import { DiaryUser } from '#common/records/account/user_profile.ts'
import { SchemaHelper } from '#common/share_links/theme_and_template_links.ts'
import { testFolder } from '#core/files/test_folder.ts'
import { KeyValueStore } from '#core/settings/key_value_store.ts'
import { readServiceKeys } from '#core/settings/service_keys.ts'
import { setupLocator } from '#core/setup_locator.ts'
import { MarketServer } from '../../../tools/market/market_server.ts'
import { createAccountAndMarketApi } from './create_account_and_market_api.ts'

async function openMarket(server?: string) {
  const market = await MarketServer.start()
  onTestFinished(() => market.stop())
  // Only undefined falls back to the local market. An empty string is kept by `??`, which is how
  // the last part of the failure test gets a network without a server.
  const address = server ?? market.address
  const services = readServiceKeys({
    DIARY_MARKET_SERVER: address,
    DIARY_ACCOUNT_SERVER: address,
    DIARY_REVIEWERS: 'ann@example.org',
  })
  const locator = await setupLocator({ home: await testFolder(), album: '', services })
  const settings = locator.get(KeyValueStore)
  // Writes the user straight into the settings, without a request. An empty email also gives an
  // empty token, because `email && 'secret'` is then ''.
  const signIn = (email: string) =>
    settings.put('user', DiaryUser.toJsonText(DiaryUser.of({ email, token: email && 'secret' })))
  return { market, settings, signIn, network: createAccountAndMarketApi(locator) }
}

test('shows a submitted theme in the market only after its approval', async () => {
  const { market, network, signIn } = await openMarket()
  const names = async (type: 'all' | 'review') =>
    (await network.getThemeList(type, 1)).map(({ name }) => name)
  const [first] = await network.getThemeList('recommended', 1)
  expect(SchemaHelper.fromThemeSchema(first?.content ?? '')).toMatchObject({ name: 'Night ferry' })
  expect(network.canReview()).toBe(false)
  signIn('ann@example.org')
  expect(network.canReview()).toBe(true)

  const theme = { name: 'Rain', author: 'Ann', content: 'calvorindiary://theme?e30=' }
  expect(await network.postTheme(theme)).toMatchObject({ code: 200 })
  // Takes the latest recorded request, so this must come before the next call to the network.
  const { method, path, headers, body } = market.requests.at(-1) ?? {}
  expect([method, path, JSON.stringify(body)]).toEqual([
    'POST',
    '/add_theme',
    expect.stringMatching(
      /^\{"uid":"[0-9a-f-]{36}","name":"Rain","author":"Ann","content":"calvorindiary:.+","email":"ann@example.org","source":"Calvorin日记"\}$/,
    ),
  ])
  expect(headers).toMatchObject({ os: 'Android', vercode: '2', authorization: 'Bearer secret' })
  expect(headers?.d_id).toMatch(/^[0-9a-f]{32}$/)

  expect(await names('all')).not.toContain('Rain')
  expect(await names('review')).toEqual(['Rain'])
  // The uid was created during submission, so the test has to read it from the review list.
  const [waiting] = await network.getThemeList('review', 1)
  await network.updateThemeReviewStatus(waiting?.uid ?? '', true)
  expect(await names('all')).toContain('Rain')
  expect(await network.fetchAppVersion()).toEqual({
    version: 2,
    versionName: '1.1.0',
    detail: 'Letters that dance',
  })
})

test('throws the reason of a server failure, and signs out a refused account', async () => {
  const { market, network, signIn, settings } = await openMarket()
  signIn('ann@example.org')
  // Turns both outcomes into a string: a list that arrives despite the failure would fail the
  // comparison instead of ending the test with an unclear error.
  const why = () => network.getTemplateList('approved').then(String, classifyError)
  market.behaviour = 'failing'
  expect(await why()).toBe('errorServer')
  market.behaviour = 'nonsense'
  expect(await why()).toBe('errorServer')
  // Comes after the other two behaviours because it clears the stored token, while those have to
  // be tested with a signed-in user.
  market.behaviour = 'refusing'
  expect(await why()).toBe('errorSignedOut')
  expect([settings.record('user')?.token, settings.get('kDidV2')]).toEqual(['', ''])
  // The user is already signed out here, so the result also shows that a template list is
  // requested without a token. `onTestFinished` stops this market again later.
  await market.stop()
  expect(await why()).toBe('errorNoNetwork')
  const { network: none } = await openMarket('')
  expect(await none.getThemeList('all', 1).then(String, classifyError)).toBe('errorNoServer')
  expect(await none.loginV2('ann@example.org', 'secret').then(String, classifyError)).toBe('errorNoServer')
  // Unlike the two calls before it, a missing server is no error here, but means that no version
  // is announced.
  expect(await none.fetchAppVersion()).toBeNull()
})
