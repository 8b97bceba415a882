import { PlusIcon } from '@phosphor-icons/react/Plus'
import { useState } from 'react'
import { LayerName } from '#app/layers/layer_name.tsx'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { tagByIdProvider } from '#app/state/tags/drawer_tag_list.ts'
import { AppButton } from '#app/widgets/buttons/app_button.tsx'
import { Segments } from '#app/widgets/buttons/segments.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { AppSwitchListTile } from '#app/widgets/rows/app_switch_list_tile.tsx'
import { ChoiceSection } from '#app/widgets/rows/choice_section.tsx'
import { DiaryCardTag } from '#app/widgets/signs/diary_card_tag.tsx'
import { MoodSign } from '#app/widgets/signs/mood_sign.tsx'
import type { SearchInfo } from '#common/records/search/search_info.ts'
import { S } from '#common/texts/s.ts'
import { type QuickRange, quickRange } from '#common/time/day_bounds.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import { dayLabel, displayTitles } from './labels.ts'
import styles from './search_filter_config_view.module.css'

const ranges: readonly QuickRange[] = ['noLimit', 'pastWeek', 'thisMonth', 'thisYear']

/** All conditions of a search. Nothing is searched before the person confirms them. */
export function SearchFilterConfigView({ info }: { readonly info: SearchInfo }) {
  const [chosen, choose] = useState(info)
  const change = (changes: Partial<SearchInfo>) => choose({ ...chosen, ...changes })

  const pickTags = async () => {
    const tags = await NavigationHelper.selectTag(chosen.tagIds)
    if (tags) choose((now) => ({ ...now, tagIds: tags.map(({ id }) => id) }))
  }
  const pickMood = async () => {
    const mood = await NavigationHelper.selectMood()
    if (mood) choose((now) => ({ ...now, moods: [...now.moods, mood] }))
  }
  const pickDay = async (end: 'startDate' | 'endDate') => {
    const today = TimeHelper.getUtcDate()
    const initialDate = chosen[end] || today
    const day = await NavigationHelper.showAppDatePicker({ initialDate, upperDate: today })
    if (day !== null) choose((now) => ({ ...now, [end]: day }))
  }
  return (
    <>
      <LayerName text={S.searchQuickOptions} />
      <div className={styles.rows}>
        <div className={styles.head}>
          {S.tags}
          <Segments
            label={S.tags}
            segments={[
              { text: S.conditionOr, value: true },
              { text: S.conditionAnd, value: false },
            ]}
            value={chosen.tagOr}
            onChange={(tagOr) => change({ tagOr })}
          />
        </div>
        <AppSection>
          <div className={styles.set}>
            {chosen.tagIds.map((id) => (
              <ChosenTag key={id} id={id} />
            ))}
            <button type="button" className={styles.add} aria-label={S.tags} onClick={() => void pickTags()}>
              <PlusIcon size={16} weight="bold" />
            </button>
          </div>
        </AppSection>
        <AppSection header={S.mood}>
          <div className={styles.set}>
            {chosen.moods.map((mood, index) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: the same one can stand there twice
              <span key={index} className={styles.mood}>
                <MoodSign mood={mood} />
              </span>
            ))}
            <button type="button" className={styles.add} aria-label={S.mood} onClick={() => void pickMood()}>
              <PlusIcon size={16} weight="bold" />
            </button>
          </div>
        </AppSection>
        <AppSection>
          <AppSwitchListTile
            title={S.showSecondaryTagDiaries}
            value={chosen.containsSecondaryTags}
            onChanged={(containsSecondaryTags) => change({ containsSecondaryTags })}
          />
        </AppSection>
        <AppSection header={S.timeRange}>
          <div className={styles.range}>
            <div className={styles.quick}>
              {ranges.map((range) => (
                <button
                  key={range}
                  type="button"
                  className={styles.pill}
                  onClick={() => change(quickRange(range))}
                >
                  {S[range]}
                </button>
              ))}
            </div>
            <div className={styles.days}>
              <button type="button" className={styles.pill} onClick={() => void pickDay('startDate')}>
                {dayLabel(chosen.startDate, S.unset)}
              </button>
              <span className={styles.dash} />
              <button type="button" className={styles.pill} onClick={() => void pickDay('endDate')}>
                {dayLabel(chosen.endDate, S.unset)}
              </button>
            </div>
          </div>
        </AppSection>
        <ChoiceSection
          header={S.order}
          choices={[
            { value: 'byAddTimeDesc', title: S.orderByAddTimeDesc },
            { value: 'byAddTime', title: S.orderByAddTime },
          ]}
          chosen={chosen.orderType}
          onChosen={(orderType) => change({ orderType })}
        />
        <ChoiceSection
          header={S.display}
          choices={(['eventAndImage', 'justEvent', 'justImage'] as const).map((value) => ({
            value,
            title: displayTitles()[value],
          }))}
          chosen={chosen.displayType}
          onChosen={(displayType) => change({ displayType })}
        />
      </div>
      <div className={styles.last}>
        <AppButton text={S.confirm} onTap={() => NavigationHelper.pop(chosen)} />
      </div>
    </>
  )
}

function ChosenTag({ id }: { readonly id: string }) {
  const tag = useWatch(tagByIdProvider, (tags) => tags.get(id))
  return tag && <DiaryCardTag tag={tag} />
}
