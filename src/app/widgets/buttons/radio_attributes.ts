/** Returns the attributes that make a button a radio button for screen readers. */
export const radioAttributes = (isChosen: boolean) => ({ role: 'radio', 'aria-checked': isChosen }) as const
