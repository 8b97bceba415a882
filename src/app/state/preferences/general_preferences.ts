import { ToastHelper } from '#app/layers/toast_helper.ts'
import { notifierProvider, provider } from '#app/providers/provider.ts'
import { SettingRecordNotifier } from '#app/state/setting_record_notifier.ts'
import { type DiaryCardType, diaryCardTypes } from '#common/records/entries/diary_card_type.ts'
import {
  commentButtonTypes,
  type DiaryConfig,
  imagePickerStyles,
  richEditorStyles,
} from '#common/records/preferences/general_preferences.ts'
import { DiaryConfigMapper } from '#common/records/preferences/get_language_and_due_annual_report.ts'
import type { BallDisplayMode } from '#common/records/preferences/mood_ball_settings.ts'
import { valueAtOrFirst } from '#common/records/value_at_or_first.ts'
import type { Language } from '#common/texts/language.ts'
import { S } from '#common/texts/s.ts'

/** Fields that store the user's choice as an index into a list of names. */
const choices = {
  cardType: diaryCardTypes,
  commentButtonType: commentButtonTypes,
  editStyle: richEditorStyles,
  imagePickerStyle: imagePickerStyles,
} as const

type Choices = typeof choices

/**
 * General preferences of the user. Change most fields by `change('showTime', false)`, and those that store a choice by
 * `choose('cardType', 'insCard')`. The others have their own methods.
 */
class DiaryConfigState extends SettingRecordNotifier<'diary_preference'> {
  constructor() {
    super('diary_preference')
  }

  override change<Field extends keyof DiaryConfig>(field: Field, value: DiaryConfig[Field]): void {
    const { normalWeather, emojiWeather } = this.state
    const isLastWeather =
      (field === 'normalWeather' && !emojiWeather) || (field === 'emojiWeather' && !normalWeather)
    if (isLastWeather && !value) ToastHelper.showToast(S.atLeastTurnOnOneWeatherType)
    else super.change(field, value)
  }

  choose<Field extends keyof Choices>(field: Field, name: Choices[Field][number]): void {
    const names: readonly string[] = choices[field]
    this.change(field, names.indexOf(name))
  }

  /**
   * Changes the app's language. Does nothing if this language is already in use. So Chinese isn't stored while it is only the
   * default.
   */
  setLocale(language: Language): void {
    if (language !== DiaryConfigMapper.applyLocale(this.state)) this.change('locale', language)
  }

  addOrRemoveEmojiWeather(emoji: string, isAdded: boolean): void {
    const emojis = this.state.emojiWeathers.split(',')
    if (isAdded) emojis.push(emoji)
    else if (emojis.includes(emoji)) emojis.splice(emojis.indexOf(emoji), 1)
    this.change('emojiWeathers', emojis.join(','))
  }

  setBallDisplayMode(displayMode: BallDisplayMode): void {
    this.change('ballConfig', { ...this.state.ballConfig, displayMode })
  }

  setShowBall(showBall: boolean): void {
    this.change('ballConfig', { ...this.state.ballConfig, showBall })
  }

  /** Stores which picture an empty home page shows. Always returns true, which tells the caller that its page may close. */
  setDiaryPlaceholder(path: string): boolean {
    if (path !== this.state.diaryPlaceholder) this.change('diaryPlaceholder', path)
    return true
  }

  setAgreePrivacy(): void {
    this.change('agreePrivacy', true)
  }

  markAnnualReportDialogShown(year: number): void {
    this.change('annualReportShownYear', year)
  }

  toggleShowArchivedInOthers(): void {
    this.change('showArchivedInOthers', !this.state.showArchivedInOthers)
  }

  toggleShowFirstLevelTag(): void {
    this.change('showFirstLevelTag', !this.state.showFirstLevelTag)
  }
}

export const diaryConfigStateProvider = notifierProvider(
  'diaryConfigStateProvider',
  () => new DiaryConfigState(),
)

/** The card style of lists, for components outside a list. */
export const diaryCardProvider = provider<DiaryCardType>('diaryCardProvider', (ref) =>
  valueAtOrFirst(diaryCardTypes, ref.watch(diaryConfigStateProvider).cardType),
)

/** The emojis that the user has chosen to be offered as weather, in their order. */
export const emojiWeathersProvider = provider<readonly string[]>('emojiWeathersProvider', (ref) => {
  const stored = ref.watch(diaryConfigStateProvider).emojiWeathers.split(',')
  return [...new Set(stored)].filter(Boolean)
})
