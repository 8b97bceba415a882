/** Result of a page, dialog or panel. Null if it was closed without a choice. */
export type Answer<Result = never> = Promise<Result | null>
