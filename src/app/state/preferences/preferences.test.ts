/*
 * Runs the preference notifiers against a core started in the same process and compares what the
 * page shows with what the core has stored. Each test starts its own core, so no settings carry
 * over. A change made through a notifier shows on the page at once but reaches the core later, so
 * page values are read directly, while checks of stored records first wait with settings.flushed
 * or vi.waitFor. In the other direction, settings.put plays the part of a change made by the core.
 */
import { readFile } from 'node:fs/promises'
import { join } from 'node:path'
import { expect, test, vi } from 'vitest'
import { core } from '#app/bridge/core.ts'
import { haptics } from '#app/layers/haptics.ts'
import { toast } from '#app/layers/toast_helper.ts'
import { diaryUserStateProvider } from '#app/state/account/diary_user_state.ts'
import { DiaryUser } from '#common/records/account/user_profile.ts'
import { DiaryConfig } from '#common/records/preferences/general_preferences.ts'
import { defaultMoodEmojis, ProConfigMapper } from '#common/records/preferences/lock_and_mood_config.ts'
import { diaryPiece } from '#common/tables/entry_table.ts'
import { currentLanguage } from '#common/texts/language.ts'
import { AppDb } from '#core/db/app_db.ts'
import { ScreenLockHelper } from '#core/lock/passcode_hash.ts'
import { startInProcessCore } from '../../../../test/in_process_core.ts'
import { applyLanguageAndHaptics } from './apply_language_and_haptics.ts'
import { diaryCardProvider, diaryConfigStateProvider } from './general_preferences.ts'
import { proConfigStateProvider } from './lock_settings_moods_and_places.ts'

/**
 * Reads the file itself, past the page and the core's memory. Each record in it is JSON text
 * within JSON, so callers parse a record a second time.
 */
const preferencesIn = async (home: string) =>
  JSON.parse(await readFile(join(home, 'support/preferences.json'), 'utf8'))

test('reads preferences without writing them, and stores complete records', async () => {
  const stored = { diary_preference: '{"twentyFour":false}' }
  const { container, home, settings } = await startInProcessCore({ settings: stored })
  const changes: boolean[] = []
  container.listen(diaryConfigStateProvider, ({ showTime }) => changes.push(showTime), {
    select: ({ showTime }) => showTime,
  })
  const diaryConfig = container.notifier(diaryConfigStateProvider)
  // Fields missing from the stored text take their defaults.
  expect(container.read(diaryConfigStateProvider)).toEqual(DiaryConfig.of({ twentyFour: false }))
  // Loading must not write those defaults back, so the file still holds the single field.
  expect(await preferencesIn(home)).toEqual(stored)

  // A choice is stored as a number: insCard becomes cardType 4 in the file below.
  diaryConfig.choose('cardType', 'insCard')
  diaryConfig.change('showTime', false)
  // Two fields have changed, but the listener selects only showTime, so the change of cardType
  // doesn't call it.
  expect(changes).toEqual([false])
  expect(container.read(diaryCardProvider)).toBe('insCard')
  // Both changes return before they are written, so the file may still be old without this wait.
  await settings.flushed()
  expect(JSON.parse((await preferencesIn(home)).diary_preference)).toEqual(
    DiaryConfig.toJson(DiaryConfig.of({ twentyFour: false, showTime: false, cardType: 4 })),
  )
})

test('shows changes of the core, also those made while the page was disconnected', async () => {
  const { container, settings, reconnect } = await startInProcessCore()
  const names: string[] = []
  container.listen(diaryUserStateProvider, ({ nickname }) => names.push(nickname), { immediate: true })

  settings.put('user', '{"nickname":"Ann"}')
  settings.put('user', '{"nickname":"Bob"}', 'page')
  // The put marked with 'page' hasn't reached the page, which still shows the value before it.
  expect(container.read(diaryUserStateProvider).nickname).toBe('Ann')
  await reconnect()
  // The first name comes from the immediate option, before any change. Reconnecting delivers only
  // the missed value and doesn't repeat Ann.
  expect(names).toEqual(['CalvorinDiary', 'Ann', 'Bob'])
})

test('translates the default nickname even if it is stored', async () => {
  const { container } = await startInProcessCore()
  const user = container.notifier(diaryUserStateProvider)
  container.listen(diaryUserStateProvider, () => {})
  // Saving the signature also stores the nickname, which is still the default one here. It must
  // follow the language nevertheless.
  user.changeSign('Ann was here')
  container.notifier(diaryConfigStateProvider).change('locale', 'zh')
  expect(container.read(diaryUserStateProvider)).toMatchObject({
    nickname: 'Calvorin日记',
    sign: 'Ann was here',
  })
})

test('never sends the token to the page, and keeps it when the page changes something else', async () => {
  const { container, settings } = await startInProcessCore()
  const user = container.notifier(diaryUserStateProvider)
  settings.put('user', '{"nickname":"Ann","email":"ann@example.org","token":"secret"}')

  const { token } = container.read(diaryUserStateProvider)
  // The page can still tell that there is a login, although the token it holds isn't the real one.
  expect(DiaryUser.hasLogin(container.read(diaryUserStateProvider))).toBe(true)
  expect(token).not.toContain('secret')
  // The page doesn't know the real token, so the core has to keep its own when this change
  // arrives.
  user.changeNickname('Anna')
  await vi.waitFor(() => expect(settings.record('user')).toMatchObject({ nickname: 'Anna', token: 'secret' }))
  // An empty token is the exception that the core accepts from the page, or else logging out would
  // have no effect.
  user.clearLoginInfo()
  await vi.waitFor(() => expect(settings.record('user')).toMatchObject({ nickname: 'Anna', token: '' }))
})

test('takes the language of the device at the first start, and keeps it', async () => {
  // A region is ignored, as in zh-TW, and a language without texts, such as fr, falls back to
  // English.
  for (const [device, language] of [
    ['en-GB', 'en'],
    ['zh-TW', 'zh'],
    ['fr', 'en'],
  ] as const) {
    const { reconnect, settings, locator } = await startInProcessCore({ language: device })
    // The database is created when it is first used. Its welcome entries keep the language of that moment.
    const entries = JSON.stringify(locator.get(AppDb).rows(diaryPiece))
    expect(entries).toContain({ en: 'There is an ancient Chinese poem', zh: '有诗云' }[language])
    // Switches the device to the other language, so a second look at it during the reconnect would
    // show up as a changed locale.
    vi.stubGlobal('navigator', { language: language === 'en' ? 'zh' : 'en' })
    await reconnect()
    expect(settings.record('diary_preference')?.locale).toBe(language)
  }
})

test('applies the settings for language and vibration', async () => {
  const { container, settings } = await startInProcessCore({
    settings: { diary_preference: '{"vibrate":false}' },
  })
  // Called once only. The later checks rely on it following each change of the settings.
  applyLanguageAndHaptics(container)
  const diaryConfig = container.notifier(diaryConfigStateProvider)
  expect([currentLanguage(), haptics.enabled]).toEqual(['zh', false])

  diaryConfig.setLocale('zh')
  // Choosing the language that is already in effect leaves the stored choice empty.
  expect(container.read(diaryConfigStateProvider).locale).toBe('')
  diaryConfig.setLocale('en')
  diaryConfig.change('vibrate', true)
  expect([currentLanguage(), haptics.enabled]).toEqual(['en', true])
  await vi.waitFor(() => expect(settings.record('diary_preference')).toMatchObject({ vibrate: true }))

  // The core changes the settings before the page's own change is on the disk.
  settings.put('diary_preference', '{"locale":"zh"}')
  await vi.waitFor(() => expect(container.read(diaryConfigStateProvider).locale).toBe('zh'))
  expect(currentLanguage()).toBe('zh')
})

test('keeps at least one kind of weather turned on', async () => {
  const { container } = await startInProcessCore()
  const diaryConfig = container.notifier(diaryConfigStateProvider)
  const isOn = () => {
    const { normalWeather, emojiWeather } = container.read(diaryConfigStateProvider)
    return [normalWeather, emojiWeather]
  }
  diaryConfig.change('normalWeather', false)
  // Emoji weather is off at first, so this change would leave no kind turned on. It is refused
  // with a toast.
  expect([isOn(), toast.value.text]).toEqual([[true, false], 'At least turn on one weather type'])
  diaryConfig.change('emojiWeather', true)
  diaryConfig.change('normalWeather', false)
  diaryConfig.change('emojiWeather', false)
  // The rule holds the other way round too: with normal weather off, emoji weather can't be turned
  // off.
  expect(isOn()).toEqual([false, true])

  diaryConfig.addOrRemoveEmojiWeather('🌈', true)
  diaryConfig.addOrRemoveEmojiWeather('🌪', true)
  diaryConfig.addOrRemoveEmojiWeather('🌈', false)
  // Removing an emoji that is no longer there must leave the list as it is.
  diaryConfig.addOrRemoveEmojiWeather('🌈', false)
  // Splitting this text at the comma gives an empty string before the emoji.
  expect(container.read(diaryConfigStateProvider).emojiWeathers).toBe(',🌪')
})

test("tells the page only whether there is a passcode, and doesn't let it set or remove one", async () => {
  const screenLock = await ScreenLockHelper.encode('0427')
  // The number in emojis is invalid, since that field holds text. One damaged field must not cost
  // the user the passcode.
  const stored = { pro_preference: JSON.stringify({ screenLock, emojis: 5 }) }
  const { container, settings, reconnect } = await startInProcessCore({ settings: stored })
  const proConfig = container.notifier(proConfigStateProvider)
  await core.lock.open('0427')
  await reconnect()
  const known = () => JSON.stringify(container.read(proConfigStateProvider))
  expect(ProConfigMapper.hasAppLock(container.read(proConfigStateProvider))).toBe(true)
  expect(known()).not.toContain('pbkdf2')
  // Asking the core for the record directly must not reveal the hash either.
  expect(JSON.stringify(await core.settings.reveal('pro_preference'))).not.toContain('pbkdf2')

  proConfig.addLocation('Oslo')
  // These two changes try to remove the passcode and switch the kind of lock from the page. The
  // core must ignore both but accept the new place.
  proConfig.change('screenLock', '')
  proConfig.change('appLockType', 2)
  await vi.waitFor(() => expect(settings.record('pro_preference')?.locations).toBe('Oslo'))
  await core.settings.remove('pro_preference')
  // The empty locations show that the record was reset, while the lock fields survived it.
  expect(settings.record('pro_preference')).toMatchObject({ screenLock, appLockType: 0, locations: '' })
})

test('keeps lists of moods and places without duplicates', async () => {
  const { container } = await startInProcessCore()
  const proConfig = container.notifier(proConfigStateProvider)
  const places = () => container.read(proConfigStateProvider).locations

  expect([proConfig.addLocation('Oslo'), proConfig.addLocation('Paris, France')]).toEqual([true, true])
  // New places go to the front. The comma within Paris, France is replaced, because it would
  // otherwise split the place in two.
  expect(places()).toBe('Paris， France,Oslo')
  // The second one counts as a duplicate because the comparison replaces the comma and trims the
  // space.
  expect([proConfig.addLocation(''), proConfig.addLocation(' Paris, France')]).toEqual([false, false])
  // The toast quotes the text as typed, hence the two spaces.
  expect(toast.value.text).toBe('Location  Paris, France existed')
  proConfig.addLocation('Rome')
  // Rome moves from index 0 to 2. The target is its index in the finished list.
  proConfig.reorderLocation(0, 2)
  expect(places()).toBe('Paris， France,Oslo,Rome')
  // Oslo was at index 1. Case matters, so oslo isn't found.
  expect([proConfig.removeLocation('Oslo'), proConfig.removeLocation('oslo')]).toEqual([1, -1])
  expect(places()).toBe('Paris， France,Rome')
  for (const place of places().split(',')) proConfig.removeLocation(place)
  // An empty text counts as no items. A plain split would give one empty item, and removing it
  // would return 0 instead of -1.
  expect([places(), proConfig.removeLocation('')]).toEqual(['', -1])

  // This emoji is already among the default moods.
  expect(proConfig.addEmoji('😃')).toBe(false)
  proConfig.addEmoji('🦊')
  proConfig.resetEmojis()
  expect(container.read(proConfigStateProvider).emojis).toBe(defaultMoodEmojis)
})
