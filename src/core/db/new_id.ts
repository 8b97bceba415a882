import { randomUUID } from 'node:crypto'

/** An id for a new row: it looks like all others, and no other device will ever have it. */
export const newId = () => randomUUID().replaceAll('-', '')
