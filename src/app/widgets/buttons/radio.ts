/** For a button in a group of which one holds: a screen reader says so. */
export const radio = (isChosen: boolean) => ({ role: 'radio', 'aria-checked': isChosen }) as const
