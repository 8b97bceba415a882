/*
 * Draws an open book as an SVG with the CalvorinView sign on its left page. Its colours come from
 * currentColor and theme variables, so it follows the theme.
 */
import { CalvorinView } from '#app/widgets/signs/calvorin_view.tsx'

/** An open diary that pauses at a comma; its next page is free. */
export function OpenDiary() {
  // Later shapes cover earlier ones, so the shadow and cover come before the pages and their
  // lines. The pages mirror each other around x = 96.5: the outer edges are at 8 and 193 - 8 =
  // 185.
  return (
    <svg width="193" height="138" viewBox="0 0 193 138" fill="none" aria-hidden>
      <ellipse cx="96.5" cy="131" rx="88" ry="7" fill="currentColor" opacity=".06" />
      <path
        fill="var(--primary-container)"
        d="M0 18 40 12 96.5 24 153 12l40 6v100C150 109 122 108 96.5 125 71 108 43 109 0 118Z"
      />
      <g stroke="currentColor" strokeWidth="1.7" strokeLinejoin="round" fill="var(--surface)">
        <path d="M8 6.3C46 0 69.5-1 96.5 16v101.3C69.5 100.3 46 102 8 108.3Z" />
        <path d="M185 6.3C147 0 123.5-1 96.5 16v101.3c27-17 50.5-15.3 88.5-9Z" />
      </g>
      <g stroke="currentColor" strokeWidth="1.8" strokeLinecap="round" opacity=".16">
        <path d="M22.7 22.8C42 19.5 63 20.5 81.2 28M22.7 37.9c19.3-3.3 40.3-2.3 58.5 5.2M22.7 53c19.3-3.3 40.3-2.3 58.5 5.2" />
        <path d="M22.7 72c6.3-2.8 14-2.8 21.6-1.7" />
      </g>
      <g transform="translate(46.5 61)">
        <CalvorinView size={28} />
      </g>
    </svg>
  )
}
