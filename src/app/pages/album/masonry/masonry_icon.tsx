/** Icon of the album's masonry layout. */
export function MasonryIcon({ size }: { readonly size: number }) {
  // Both columns run from 48 to 208 with a gap of 32 between their boxes: 48 + 88 + 32 + 40 on the
  // left, 48 + 40 + 32 + 88 on the right.
  return (
    <svg
      width={size}
      height={size}
      viewBox="0 0 256 256"
      fill="none"
      stroke="currentColor"
      strokeWidth={16}
      strokeLinejoin="round"
      aria-hidden
    >
      <rect x={48} y={48} width={64} height={88} rx={4} />
      <rect x={48} y={168} width={64} height={40} rx={4} />
      <rect x={144} y={48} width={64} height={40} rx={4} />
      <rect x={144} y={120} width={64} height={88} rx={4} />
    </svg>
  )
}
