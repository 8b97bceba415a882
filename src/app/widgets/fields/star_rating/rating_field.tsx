import { SliderSurface } from '#app/widgets/fields/slider_surface.tsx'
import { clamp } from '#common/numbers/clamp.ts'
import { S } from '#common/texts/s.ts'
import { AppReadRating } from './app_read_rating.tsx'

interface Props {
  readonly stars: number
  /** Width of one star's area in px. */
  readonly size: number
  readonly onChanged: (stars: number) => void
}

const maxStars = 5

/** A rating of up to five stars in steps of half a star. The user taps it or drags over it. */
export function RatingField({ stars, size, onChanged }: Props) {
  return (
    <SliderSurface
      style={{ width: maxStars * size }}
      isLevel
      scales={[{ label: S.rating, max: maxStars, step: 0.5, value: stars, onChanged }]}
      onPoint={(x) => onChanged(clamp(Math.ceil(x * maxStars * 2) / 2, 0, maxStars))}
    >
      <AppReadRating rating={stars} size={size} />
    </SliderSurface>
  )
}
