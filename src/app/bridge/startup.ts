/** How many milliseconds after the start this page has reached each step of it. The start itself puts its answer here. */
export const startup = { checkpoints: (): Readonly<Record<string, number>> => ({}) }
