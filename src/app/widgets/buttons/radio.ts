/** Returns the attributes that make a button a radio button for screen readers. */
export const radio = (isChosen: boolean) => ({ role: 'radio', 'aria-checked': isChosen }) as const
