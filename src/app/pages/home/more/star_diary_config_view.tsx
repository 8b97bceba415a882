/*
 * Lets the user edit a draft of the order and filter for starred entries. Every control writes to
 * the draft through one merge function, and the confirm button closes the view with the draft as
 * its result. The caller that opened the view gets the new config that way and has to store it
 * itself.
 */
import { useState } from 'react'
import { LayerName } from '#app/layers/layer_name.tsx'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { AppButton } from '#app/widgets/buttons/app_button.tsx'
import { Segments } from '#app/widgets/buttons/segments.tsx'
import { StarField } from '#app/widgets/fields/star_field.tsx'
import { AppCheckListTile } from '#app/widgets/rows/app_check_list_tile.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import type { StarDiaryConfig } from '#common/records/home/home_page_config.ts'
import { S } from '#common/texts/s.ts'
import styles from './star_diary_config_view.module.css'

/**
 * The values go into starOp, which says how the number of stars is compared with the chosen one.
 * With star 3, a tap on '>' sets starOp to 1 and leaves star at 3.
 */
const comparisons = [
  { text: '<', value: -1 },
  { text: '=', value: 0 },
  { text: '>', value: 1 },
]

/** In which order starred entries come, and which of them. Nothing changes before the person confirms it. */
export function StarDiaryConfigView({ config }: { readonly config: StarDiaryConfig }) {
  // The prop only gives the first value. A later change of config does not reach a draft that is
  // already open.
  const [chosen, choose] = useState(config)
  // Merges into the latest draft and not into the one from the last render, so two changes in
  // quick succession are both kept.
  const change = (changes: Partial<StarDiaryConfig>) => choose((now) => ({ ...now, ...changes }))
  // Each entry holds the stored value, the title and the subtitle. With 'as const' the first one
  // keeps its literal type, which change needs to accept it as an order.
  const orders = [
    ['byDiaryTimeToPast', S.orderByTime, S.orderByAddTimeDesc],
    ['byDiaryTimeToNow', S.orderByTime, S.orderByAddTime],
    ['byStarCountDesc', S.orderByStarCount, S.fromMostToLeast],
    ['byStarCount', S.orderByStarCount, S.fromLeastToMost],
  ] as const
  const filters = [
    ['all', S.all],
    ['starCount', S.starCount],
  ] as const
  // The stars and the comparison can be edited with either filter, and editing them does not
  // change starFilter.
  return (
    <>
      <LayerName text={S.homeMoreOrderAndFilter} />
      <AppSection header={S.order} isOneOf>
        {orders.map(([order, title, subtitle]) => (
          <AppCheckListTile
            key={order}
            title={title}
            subtitle={subtitle}
            selected={chosen.order === order}
            onChanged={() => change({ order })}
          />
        ))}
      </AppSection>
      <AppSection header={S.filter} isOneOf>
        {filters.map(([starFilter, title]) => (
          <AppCheckListTile
            key={starFilter}
            title={title}
            selected={chosen.starFilter === starFilter}
            onChanged={() => change({ starFilter })}
          />
        ))}
      </AppSection>
      <div className={styles.stars}>
        <StarField stars={chosen.star} size={36} onChanged={(star) => change({ star })} />
        <Segments
          label={S.filter}
          segments={comparisons}
          value={chosen.starOp}
          onChange={(starOp) => change({ starOp })}
        />
      </div>
      <div className={styles.last}>
        <AppButton text={S.confirm} onTap={() => NavigationHelper.pop(chosen)} />
      </div>
    </>
  )
}
