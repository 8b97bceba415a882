/**
 * Name of the browser window in which the diary is open. If the browser allows it, links of the widgets open in that window
 * instead of a new one.
 */
export const widgetLinkWindowName = 'calvorin-diary'
