import { AppReadRating } from '#app/widgets/signs/app_read_rating.tsx'
import { clamp } from '#common/numbers/clamp.ts'
import { S } from '#common/texts/s.ts'
import { TouchSurface } from './touch_surface.tsx'

interface Props {
  readonly stars: number
  /** The room of one star. */
  readonly size: number
  readonly onChanged: (stars: number) => void
}

const most = 5

/** Up to five stars, in halves: a finger fills them. */
export function StarField({ stars, size, onChanged }: Props) {
  return (
    <TouchSurface
      style={{ width: most * size }}
      isLevel
      scales={[{ label: S.rating, max: most, step: 0.5, value: stars, onChanged }]}
      onPoint={(x) => onChanged(clamp(Math.ceil(x * most * 2) / 2, 0, most))}
    >
      <AppReadRating rating={stars} size={size} />
    </TouchSurface>
  )
}
