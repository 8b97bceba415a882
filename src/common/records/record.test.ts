/*
 * Checks how records turn into JSON and back, using preferences, media, entries, pins and sync
 * settings as examples. `fromJson` is strict and throws at the first invalid value, while
 * `salvage` keeps what it can and lists what it lost. The last test takes secrets out of a record
 * before it is written, and puts them back by their places.
 */
import { expect, test } from 'vitest'
import { Diary } from './entries/diary.ts'
import { PinDiaries } from './entries/pin_diary.ts'
import { DiaryMedia } from './media/diary_media.ts'
import { DiaryMediaExtra } from './media/diary_media_extra.ts'
import { DiaryConfig } from './preferences/general_preferences.ts'
import { ProConfig } from './preferences/lock_and_mood_config.ts'
import { SyncPreference } from './sync/sync_preference.ts'

const defaults = DiaryConfig.of({})

// Each case gives the stored JSON and only those values that differ from `defaults`. Fractions are
// cut towards zero, so -3.7 becomes -3 and not -4.
test.each([
  ['truncates fractions', { cardType: 3.9, imageQuality: -3.7 }, { cardType: 3, imageQuality: -3 }],
  ['replaces null by the default', { showTime: null, toolbarIconSize: null, editButtonOrder: null }, {}],
  [
    'fills a nested record with its own defaults',
    { ballConfig: { displayMode: 'grouped' } },
    { ballConfig: { showBall: true, displayMode: 'grouped' } },
  ],
  ['drops unknown keys', { fromTheFuture: 1 }, {}],
])('preferences: %s', (_, json, expected) => {
  expect(DiaryConfig.fromJson(json)).toEqual({ ...defaults, ...expected })
})

// Values aren't converted: "3" is no integer, 1 no boolean, and "Grid" differs from "grid". In a
// list, the place includes the index, so "editButtonOrder: 0: type" is the missing `type` of the
// first button.
test.each([
  [{ cardType: '3' }, 'cardType'],
  [{ showTime: 1 }, 'showTime'],
  [{ locale: 5 }, 'locale'],
  [{ imageStyle: 'Grid' }, 'imageStyle'],
  [{ editButtonOrder: [{ visible: false }] }, 'editButtonOrder: 0: type'],
  [{ ballConfig: [] }, 'ballConfig'],
])('rejects %j and names the invalid key', (json, place) => {
  expect(() => DiaryConfig.fromJson(json)).toThrow(new RegExp(`^${place}: `))
})

test('writes all keys in order, and real numbers with a fraction', () => {
  const text = DiaryConfig.toJsonText({ ...defaults, toolbarIconSize: 24 })
  expect(Object.keys(JSON.parse(text))).toEqual(Object.keys(defaults))
  // `JSON.stringify` alone would write 24 here.
  expect(text).toContain('"toolbarIconSize":24.0')
  expect(text).toContain('"ballConfig":{"showBall":true,"displayMode":"oneToOne"}')
  expect(DiaryConfig.fromString(text)).toEqual({ ...defaults, toolbarIconSize: 24 })
})

test('writes null values, but no preview data', () => {
  const media = DiaryMedia.of({
    name: '',
    path: 'a.jpg',
    mediaType: 'image',
    thumbnailData: new Uint8Array(3),
  })
  expect(DiaryMedia.toJson(media)).toMatchObject({ thumbnailPath: null, extraInfo: null })
  expect(DiaryMedia.toJsonText(media)).not.toContain('thumbnailData')
})

test('writes the defaults of missing values', () => {
  // The cast is needed because this object lacks fields that the type requires. `toData` has to
  // fill them in when it writes `extra`.
  const extraInfo = { name: 'sea', isInDiary: true } as DiaryMediaExtra
  const { extra } = DiaryMedia.toData(DiaryMedia.of({ name: '', path: '', mediaType: 'image', extraInfo }))
  expect(DiaryMediaExtra.fromString(extra)).toEqual(DiaryMediaExtra.of(extraInfo))
})

test('rejects an entry without a required value', () => {
  const entry = { ...Diary.toJson(Diary.of(bareEntry)) }
  expect(Diary.fromJson(entry)).toEqual(Diary.of(bareEntry))
  expect(() => Diary.fromJson({ ...entry, star: null })).toThrow('star')
})

/**
 * The tests above can use this constant because their callbacks run only after the whole module
 * has been evaluated.
 */
const bareEntry = Diary.fromJson({
  id: '1',
  event: '',
  image: '',
  date: 0,
  time: 0,
  mood: '',
  weather: '',
  location: '',
  blur: false,
  star: 3,
  createTime: 0,
  updateTime: 0,
  wordCount: 0,
  imageCount: 0,
})

// If the lock fields fell back to their defaults too, `ProConfigMapper.hasAppLock` would return
// false.
test('keeps all undamaged values of a damaged record, including the lock', () => {
  const lock = { screenLock: '1234', appLockType: 2 }
  const { record, lost } = ProConfig.salvage(JSON.stringify({ ...lock, emojis: 5, showSign: false }))
  expect(record).toEqual(ProConfig.of({ ...lock, showSign: false }))
  expect(lost).toEqual(['emojis'])
})

test('keeps the values before the end of a truncated record', () => {
  const whole = ProConfig.toJsonText(ProConfig.of({ screenLock: '12,{"34', locations: '家,{' }))
  // The text ends just after the opening quote of `locations`. The passcode contains a comma, a
  // brace and a quote, so cutting the text at such characters would damage it.
  const { record, lost } = ProConfig.salvage(whole.slice(0, whole.indexOf('家')))
  expect(record.screenLock).toBe('12,{"34')
  expect(record.locations).toBe('')
  expect(lost).not.toEqual([])
})

// Some of these are valid JSON but no object, others can't be parsed. None may throw.
test.each(['', 'null', '[]', '"text"', '{"', '}{', ':', '{"a":}'])(
  'returns defaults for %j, and reports the loss',
  (text) => {
    const { record, lost } = ProConfig.salvage(text)
    expect(record).toEqual(ProConfig.of({}))
    expect(lost).not.toEqual([])
  },
)

test('drops only the damaged pin or account', () => {
  const pin = { diaryId: 'a', position: 1, pinTime: 5 }
  const pins = PinDiaries.salvage(JSON.stringify({ diaries: [{ diaryId: 7 }, pin] }))
  // The index in `lost` counts positions in the stored list, where the damaged pin came first.
  expect(pins).toEqual({ record: { diaries: [pin] }, lost: ['diaries.0'] })

  const sync = SyncPreference.salvage(
    JSON.stringify({
      webDAVSync: true,
      baiDuSyncConfig: { accessToken: 'x' },
      aliSyncConfig: { nickname: 'Ann', expiresIn: 'soon' },
    }),
  )
  // One wrong optional value costs only itself, but an account without its required values becomes
  // null as a whole.
  expect(sync.record).toMatchObject({
    webDAVSync: true,
    baiDuSyncConfig: null,
    aliSyncConfig: { nickname: 'Ann' },
  })
  expect(sync.lost).toEqual(['aliSyncConfig.expiresIn', 'baiDuSyncConfig'])
})

test('removes the secrets of a record and puts them back', () => {
  const preference = SyncPreference.fromJson({
    aliSyncConfig: { nickname: 'Ann', accessToken: 'opensesame' },
    baiDuSyncConfig: {
      expiresIn: 1,
      accessToken: '',
      refreshToken: '',
      sessionSecret: 'opensesame',
      sessionKey: '',
      scope: 'all',
    },
  })
  const secrets = new Map<string, string>()
  const stored = SyncPreference.mapSecrets(preference, (place, secret) => {
    secrets.set(place, secret)
    return ''
  })
  // The same secret is in both accounts, so this fails if either one is left in.
  expect(SyncPreference.toJsonText(stored)).not.toContain('opensesame')
  expect(secrets.get('aliSyncConfig.accessToken')).toBe('opensesame')
  expect(SyncPreference.mapSecrets(stored, (place) => secrets.get(place) ?? '')).toEqual(preference)
})
