/**
 * An instant: milliseconds since the start of 1970 in UTC. The compiler doesn't accept it as a day (`CalendarDay`), nor a day
 * as an instant.
 */
export type Instant = number & { readonly kind: 'instant' }
