import { ValueDragArea } from '#app/widgets/fields/value_drag_area.tsx'
import { clamp } from '#common/numbers/clamp.ts'
import { S } from '#common/texts/s.ts'
import { AppReadRating } from './read_only/app_read_rating.tsx'

interface Props {
  readonly stars: number
  /** Width in px of the area for one star. */
  readonly size: number
  readonly onChanged: (stars: number) => void
}

const maxStars = 5

/** Five stars on which the user sets a rating in steps of half a star, by a tap or by dragging over them. */
export function RatingField({ stars, size, onChanged }: Props) {
  return (
    <ValueDragArea
      style={{ width: maxStars * size }}
      isLevel
      scales={[{ label: S.rating, max: maxStars, step: 0.5, value: stars, onChanged }]}
      onPoint={(x) => onChanged(clamp(Math.ceil(x * maxStars * 2) / 2, 0, maxStars))}
    >
      <AppReadRating rating={stars} size={size} />
    </ValueDragArea>
  )
}
