import type { EditButton } from './edit_button.ts'

/** The buttons of the toolbar, from the left to the right. */
export const editButtons: readonly EditButton[] = []
