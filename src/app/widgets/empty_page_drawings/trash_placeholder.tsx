/*
 * Draws the empty trash page as a fixed picture without props or state, using theme colours.
 */
import { CalvorinView } from '#app/widgets/comma_shaped_app_logo/calvorin_view.tsx'
import { CommonPlaceholder } from './svg_frame.tsx'

/** Drawing for an empty trash page: a waste basket, with the app's logo, a comma, beside it. */
export function TrashPlaceholder() {
  // The tinted copy of the basket is moved by -7 and 3, so that it shows at the left behind the
  // outlined one. The rim follows the walls in order to cover their upper edge: its ellipse spans
  // 93 ± 47, from 46 to 140, exactly the basket's upper corners.
  return (
    <CommonPlaceholder>
      <ellipse cx="100" cy="160" rx="72" ry="6" fill="currentColor" opacity=".06" />
      <path fill="var(--primary-container)" d="m46 62 14 92h66l14-92Z" transform="translate(-7 3)" />
      <g stroke="currentColor" strokeWidth="1.3" strokeLinecap="round" strokeLinejoin="round">
        <path fill="var(--surface)" d="M46 58 60 152c0 4 15 7 33 7s33-3 33-7l14-94Z" />
        <path
          opacity=".16"
          d="m60 68 9 86M76 71l5 87M93 72v87M110 71l-5 87M126 68l-9 86M50 86c10 5 25 7 43 7s33-2 43-7M54 114c9 5 23 7 39 7s30-2 39-7M58 140c8 4 21 6 35 6s27-2 35-6"
        />
        <ellipse cx="93" cy="58" rx="47" ry="12" fill="var(--surface)" />
        <ellipse cx="93" cy="59" rx="41" ry="8.5" fill="currentColor" fillOpacity=".06" />
      </g>
      <g transform="translate(146 132)">
        <CalvorinView size={28} />
      </g>
    </CommonPlaceholder>
  )
}
