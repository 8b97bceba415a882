import { randomUUID } from 'node:crypto'

/** Creates a unique id for a new row: a UUID without dashes, as in all existing rows. */
export const newId = () => randomUUID().replaceAll('-', '')
