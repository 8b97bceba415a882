/*
 * Combines the account functions with JSON requests for the market of themes and templates and for
 * news about app versions. They share one `PublisherClient`, from which the signed-in user is read
 * anew at each call. Market lists are read through `list`, which checks the shape of the answer,
 * while contributions go through `submit`, which adds who sends them.
 */
import { randomUUID } from 'node:crypto'
import { AppException } from '#common/errors/error_with_reason.ts'
import { integer, text } from '#common/records/field.ts'
import { isJsonObject } from '#common/records/json_members.ts'
import { MarketTemplate } from '#common/records/markets/market_template.ts'
import { MarketTheme, marketThemeLists } from '#common/records/markets/market_theme.ts'
import { record } from '#common/records/record.ts'
import { ThisDeviceFacts } from '#core/device/this_device_facts.ts'
import type { ServiceLocator } from '#core/service_locator.ts'
import { createAccountApi } from './create_account_api.ts'
import { PublisherClient } from './publisher_client.ts'
import { DiaryJsonAdapter } from './send_json_request.ts'
import type { Contribution, VomoNetwork } from './vomo_network_api.ts'

/** What the account server returns about a new version of the app. */
const ReleaseNews = record('ReleaseNews', {
  verCode: integer().default(0),
  ver: text().default(''),
  desc: text().default(''),
})

/** Name under which the publisher's servers know this app. */
const appName = 'Calvorin日记'

export function createAccountAndMarketApi(locator: ServiceLocator): VomoNetwork {
  const servers = locator.get(PublisherClient)
  const app = locator.get(ThisDeviceFacts)

  // Null data counts as an empty list, but data of another kind is an error. One element that
  // isn't an object is enough to reject the whole list.
  const list = async (path: string): Promise<readonly Readonly<Record<string, unknown>>[]> => {
    const { data } = await DiaryJsonAdapter.request(servers, { server: 'marketServer', path })
    if (data === null) return []
    if (Array.isArray(data) && data.every(isJsonObject)) return data
    throw new AppException(`${path} returned no list`, 'errorServer')
  }
  const post = (path: string, data: object) =>
    DiaryJsonAdapter.request(servers, { server: 'marketServer', path, data })
  // Each call creates a new `uid`, even if the same content is submitted twice.
  const submit = (path: string, { name, author, content }: Contribution) =>
    post(path, { uid: randomUUID(), name, author, content, email: servers.user.email, source: appName })

  return {
    ...createAccountApi(servers),

    async fetchAppVersion() {
      // Checked before the request because `addressOf` in `PublisherClient` throws on an empty
      // address. Without an account server, there is just no news.
      if (servers.services.accountServer === '') return null
      const headers = { os: 'android', verCode: String(app.verCode) }
      const { code, data } = await DiaryJsonAdapter.request(servers, {
        server: 'accountServer',
        path: '/version/info',
        headers,
      })
      if (code !== 200 || data === null) return null
      const { verCode, ver, desc } = ReleaseNews.fromJson(data)
      return { version: verCode, versionName: ver, detail: desc }
    },
    updateAppVersion: ({ version, versionName, detail }) =>
      DiaryJsonAdapter.request(servers, {
        server: 'accountServer',
        path: '/version/update',
        data: { os: 'android', ver: versionName, verCode: version, desc: detail },
      }),

    // The token check matters: a signed-out user has an empty email, and splitting an empty
    // `reviewers` gives `['']`, which contains it. Addresses must match exactly, so a space after
    // a comma keeps the next one from matching.
    canReview: () =>
      servers.user.token !== '' && servers.services.reviewers.split(',').includes(servers.user.email),
    getThemeList: async (type, page) =>
      (await list(`/themes?themeType=${marketThemeLists[type]}&page=${page}`)).map(readTheme),
    postTheme: (theme) => submit('/add_theme', theme),
    updateThemeReviewStatus: (uid, pass) => post('/review_theme', { uid, pass }),
    // Requests only page 1: `approved` asks for `status=1` with `size=50`, anything else for
    // `status=0` with `size=100`. There is no fallback as in `readTheme`, so one entry that can't
    // be read makes the whole call fail.
    async getTemplateList(which) {
      const [status, size] = which === 'approved' ? [1, 50] : [0, 100]
      return (await list(`/templates?status=${status}&page=1&size=${size}`)).map(MarketTemplate.fromJson)
    },
    postTemplate: (template) => submit('/templates', template),
    updateTemplateReviewStatus: (uid, pass) => post('/review_template', { uid, pass }),
  }
}

/** An invalid theme becomes an empty one, so that the list keeps its length. */
function readTheme(json: unknown): MarketTheme {
  try {
    return MarketTheme.fromJson(json)
  } catch {
    return MarketTheme.of({})
  }
}
