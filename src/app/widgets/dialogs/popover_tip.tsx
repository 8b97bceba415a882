/** The tip of a popover, which points down to the element that the popover belongs to. */
export function AppTriangleView() {
  return (
    <svg width="21" height="6" viewBox="0 0 21 6" aria-hidden style={{ display: 'block' }}>
      <path fill="var(--surface-background)" d="M7 0h7l-3.5 6Z" />
    </svg>
  )
}
