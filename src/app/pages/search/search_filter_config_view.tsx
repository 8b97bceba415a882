import { useState } from 'react'
import { layers } from '#app/layers/layers.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { AppButton } from '#app/widgets/buttons/app_button.tsx'
import { AppCheckListTile } from '#app/widgets/rows/app_check_list_tile.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { AppSwitchListTile } from '#app/widgets/rows/app_switch_list_tile.tsx'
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

  const pickDay = async (end: 'startDate' | 'endDate') => {
    const today = TimeHelper.getUtcDate()
    const initialDate = chosen[end] || today
    const day = await NavigationHelper.showAppDatePicker({ initialDate, upperDate: today })
    if (day !== null) choose((now) => ({ ...now, [end]: day }))
  }
  return (
    <>
      <div className={styles.rows}>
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
        <AppSection header={S.order} isOneOf>
          {(['byAddTimeDesc', 'byAddTime'] as const).map((orderType) => (
            <AppCheckListTile
              key={orderType}
              title={orderType === 'byAddTime' ? S.orderByAddTime : S.orderByAddTimeDesc}
              selected={chosen.orderType === orderType}
              onChanged={() => change({ orderType })}
            />
          ))}
        </AppSection>
        <AppSection header={S.display} isOneOf>
          {(['eventAndImage', 'justEvent', 'justImage'] as const).map((displayType) => (
            <AppCheckListTile
              key={displayType}
              title={displayTitles()[displayType]}
              selected={chosen.displayType === displayType}
              onChanged={() => change({ displayType })}
            />
          ))}
        </AppSection>
      </div>
      <div className={styles.last}>
        <AppButton text={S.confirm} onTap={() => layers.pop(chosen)} />
      </div>
    </>
  )
}
