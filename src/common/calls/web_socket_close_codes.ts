/** WebSocket close code for a page that must stop because the diary is open in another page. */
export const takenOverCode = 4001

/** WebSocket close code for a page that doesn't know the diary's access key. */
export const noAccessCode = 4003
