import { CalvorinView } from '#app/widgets/comma_shaped_app_logo/calvorin_view.tsx'
import { CommonPlaceholder } from './svg_frame.tsx'

/** Drawing for an empty album: two photo prints. The upper one shows hills, with the app's logo, a comma, above them. */
export function PhotoAlbumPlaceholder() {
  return (
    <CommonPlaceholder>
      <ellipse cx="100" cy="168" rx="74" ry="6" fill="currentColor" opacity=".06" />
      <rect
        x="34"
        y="50"
        width="92"
        height="102"
        rx="3"
        fill="var(--primary-container)"
        transform="rotate(-9 80 97)"
      />
      <g transform="rotate(4 112 98)" stroke="currentColor" strokeWidth="1.3" strokeLinejoin="round">
        <rect x="64" y="40" width="96" height="116" rx="3" fill="var(--surface)" />
        <path d="M73 49h78v78H73Z" opacity=".16" />
        <path d="m73 117 21-24 17 18 13-12 27 24" strokeLinecap="round" />
        <path d="M86 142h52" strokeLinecap="round" opacity=".16" />
      </g>
      <g transform="translate(120 58)">
        <CalvorinView size={24} />
      </g>
    </CommonPlaceholder>
  )
}
