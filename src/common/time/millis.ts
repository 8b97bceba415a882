/** An instant: milliseconds since 1970 began in UTC. A day is a `DayMs`, and neither passes for the other. */
export type Millis = number & { readonly kind: 'instant' }
