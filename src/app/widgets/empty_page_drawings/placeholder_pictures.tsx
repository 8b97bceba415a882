/*
 * Builds the drawings for empty pages once, when the module loads, and shows the one whose key is
 * in the user's configuration. The drawings are shared constant elements that take no props, and
 * several reuse the same parts. `CommonPlaceholder` supplies the svg element and its coordinate
 * system, so a drawing is only a fragment or group of shapes. SVG paints in document order, so the
 * order of the shapes decides what covers what.
 */
import type { ReactNode } from 'react'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import { CalvorinView } from '#app/widgets/comma_shaped_app_logo/calvorin_view.tsx'
import { CommonPlaceholder } from './svg_frame.tsx'

/**
 * A faint shadow, centred at half the 200 units of the frame and reaching from x 26 to 174. It
 * comes first in the drawings that use it, so that everything else stands on top of it.
 */
const ground = <ellipse cx="100" cy="168" rx="74" ry="6" fill="currentColor" opacity=".06" />

/** The line style of the app's own drawings. */
export const drawingStroke = {
  stroke: 'currentColor',
  strokeWidth: 1.7,
  strokeLinecap: 'round',
  strokeLinejoin: 'round',
} as const

/**
 * Places the logo with its origin at `x`, `y`, in the units of the surrounding group. In the open
 * diary, that group is itself moved by 3.5 and 36, so `comma(46.5, 61, 28)` starts at 50, 97 of
 * the frame. The drawings below call this function while the module loads, so it has to be defined
 * above them.
 */
const comma = (x: number, y: number, size: number) => (
  <g transform={`translate(${x} ${y})`}>
    <CalvorinView size={size} />
  </g>
)

/** Drawing of an open diary. Its text ends with the app's logo, a comma, and the next page is empty. */
const openDiary = (
  <g transform="translate(3.5 36)">
    <ellipse cx="96.5" cy="131" rx="88" ry="7" fill="currentColor" opacity=".06" />
    <path
      fill="var(--primary-container)"
      d="M0 18 40 12 96.5 24 153 12l40 6v100C150 109 122 108 96.5 125 71 108 43 109 0 118Z"
    />
    <g {...drawingStroke} fill="var(--surface)">
      <path d="M8 6.3C46 0 69.5-1 96.5 16v101.3C69.5 100.3 46 102 8 108.3Z" />
      <path d="M185 6.3C147 0 123.5-1 96.5 16v101.3c27-17 50.5-15.3 88.5-9Z" />
    </g>
    <path
      {...drawingStroke}
      opacity=".16"
      d="M22.7 22.8C42 19.5 63 20.5 81.2 28M22.7 37.9c19.3-3.3 40.3-2.3 58.5 5.2M22.7 53c19.3-3.3 40.3-2.3 58.5 5.2M22.7 72c6.3-2.8 14-2.8 21.6-1.7"
    />
    {comma(46.5, 61, 28)}
  </g>
)

/** Drawing of a dog that sits and looks up. Its tail is the app's logo, a comma, which is drawn separately. */
const dogBody = (
  <g {...drawingStroke} fill="var(--surface)">
    <path d="M120 166H74c-10 0-15-8-13-18 4-20 14-27 17-46l34-6c4 22 18 34 18 56 0 8-3 14-10 14Z" />
    <path d="M74 66c-6-18 8-32 26-32 12 0 18 5 22 12l18 5c6 2 8 8 5 13-5 8-15 12-25 12-3 10-9 22-22 24-14 1-22-16-24-34Z" />
    <path d="M82 46c-14-2-22 10-22 24 0 10 5 17 11 16 8-1 11-10 11-20" fill="var(--primary-container)" />
    <path d="M86 166v-24M104 166v-30" fill="none" />
    <circle cx="110" cy="54" r="2.4" fill="currentColor" stroke="none" />
    <ellipse cx="142" cy="55" rx="4" ry="3.2" fill="currentColor" stroke="none" />
  </g>
)

/**
 * The tail comes before the body, so that the body covers the part of it that reaches behind the
 * dog. The negative angle turns the tail anticlockwise by 24 degrees around the point 48, 150.
 */
const dog = (
  <>
    {ground}
    <g transform="rotate(-24 48 150)">{comma(30, 126, 34)}</g>
    {dogBody}
  </>
)

/**
 * Shares the tail and `dogBody` with `dog`, so a change to the body shows in both drawings. It has
 * a wavy ground of its own instead of `ground`. The scarf has to follow the body to lie over it.
 * The dots are keyed by their position, so no pair of coordinates may occur twice.
 */
const winterDog = (
  <>
    <path d="M18 170c26-10 52-4 82-4s58-8 84 4Z" fill="currentColor" opacity=".06" />
    <g transform="rotate(-24 48 150)">{comma(30, 126, 34)}</g>
    {dogBody}
    <g {...drawingStroke}>
      <path d="M76 92c12 9 30 9 42-1l3 11c-14 11-34 11-48 2Z" fill="var(--primary)" />
      <path d="m80 100-12 30 12 4 9-28Z" fill="var(--primary)" />
    </g>
    <g fill="currentColor" opacity=".22">
      {[
        [28, 40],
        [46, 84],
        [58, 22],
        [100, 14],
        [150, 30],
        [168, 78],
        [150, 112],
        [178, 128],
        [24, 112],
      ].map(([x, y]) => (
        <circle key={`${x} ${y}`} cx={x} cy={y} r="2.6" />
      ))}
    </g>
  </>
)

/** Drawing of two friends on a bench, seen from behind. */
const twoFriends = (
  <>
    {ground}
    <g {...drawingStroke} fill="var(--surface)">
      <path d="M62 128V96c0-14 8-22 19-22s19 8 19 22v32Z" fill="var(--primary-container)" />
      <path d="M100 128v-27c0-13 8-20 18-20s18 7 18 20v27Z" />
      <circle cx="81" cy="56" r="15" />
      <circle cx="118" cy="65" r="13.5" />
      <path d="M66 54c1-14 9-19 17-18 9 0 14 7 13 16-8-6-20-6-30 2Z" fill="currentColor" />
      <path d="M105 64c-1-11 5-16 13-16s15 6 14 17c-8-8-18-9-27-1Z" fill="currentColor" />
      <path d="M40 118h120v11H40ZM40 134h120v8H40Z" />
      <path d="M52 142v25M148 142v25" fill="none" />
    </g>
    {comma(150, 26, 26)}
  </>
)

/** Drawing of a new page with a plus sign. */
const newPage = (
  <>
    {ground}
    <rect
      x="52"
      y="38"
      width="92"
      height="118"
      rx="3"
      fill="var(--primary-container)"
      transform="rotate(-7 98 97)"
    />
    <g {...drawingStroke} transform="rotate(3 104 96)">
      <path d="M60 36h74l18 18v102H60Z" fill="var(--surface)" />
      <path d="M134 36v18h18" fill="none" />
      <path d="M76 70h44M76 84h58M76 98h30" opacity=".16" />
    </g>
    <circle cx="142" cy="140" r="20" fill="var(--primary)" />
    <path d="M142 131v18M133 140h18" stroke="var(--on-primary)" strokeWidth="2.6" strokeLinecap="round" />
  </>
)

/** The drawings for empty lists. The setting for the chosen drawing stores their keys. */
export const placeholderPictures: Readonly<Record<string, ReactNode>> = {
  'assets/images/diary_calvorin_dog.svg': dog,
  'assets/images/diary_calvorin_two_man.svg': twoFriends,
  'assets/images/diary_calvorin_winter_dog.svg': winterDog,
  'assets/images/diary_thinking.svg': openDiary,
  'assets/images/diary_add.svg': newPage,
}

/** The drawing that the user has chosen for empty pages. */
export function PlaceholderPicture() {
  // The configuration holds a key of `placeholderPictures`. It looks like a file path, but here it
  // is only used for the lookup. If a key is renamed, users who chose that drawing get the open
  // diary instead.
  const picture = useWatch(diaryConfigStateProvider, (config) => config.diaryPlaceholder)
  // A key that isn't in the table gives undefined, and the open diary takes its place, so the page
  // is never left without a drawing.
  return (
    <CommonPlaceholder>
      {placeholderPictures[picture] ?? placeholderPictures['assets/images/diary_thinking.svg']}
    </CommonPlaceholder>
  )
}
