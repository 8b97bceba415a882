/** The app's logo: a comma. */
export function CalvorinView({ size, color }: { readonly size: number; readonly color?: string }) {
  // The path is drawn in a 24 by 24 box that `size` scales. Screen readers skip the logo, so any
  // label must come from the surroundings.
  return (
    <svg
      width={size}
      height={size}
      viewBox="0 0 24 24"
      aria-hidden
      style={{ display: 'block', flex: 'none' }}
    >
      <path
        fill={color ?? 'var(--calvorin)'}
        d="M11.74 2.65A10 10 0 0 1 19.85 14.24A10 10 0 0 1 12.22 22.25A0.7 0.7 0 0 1 11.37 21.48A5 5 0 0 0 8.13 16.12A7 7 0 0 1 3.63 8.33A7 7 0 0 1 11.74 2.65Z"
      />
    </svg>
  )
}
