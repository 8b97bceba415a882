/** Tells a page, whose line is closed by it, that another one has taken the diary over. */
export const takenOverCode = 4001

/** The same for a page that does not know the key. */
export const noAccessCode = 4003
