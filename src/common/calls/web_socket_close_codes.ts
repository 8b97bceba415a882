/** WebSocket close code for a page that another page has replaced. */
export const takenOverCode = 4001

/** WebSocket close code for a page that doesn't know the key. */
export const noAccessCode = 4003
