/** Name of the window for the diary. If the browser allows it, links open in the window that already has this name. */
export const diaryWindowName = 'calvorin-diary'
