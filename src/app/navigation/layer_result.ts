/** Result of a page, dialog or panel. Null if it was closed without a choice. */
export type LayerResult<Result = never> = Promise<Result | null>
