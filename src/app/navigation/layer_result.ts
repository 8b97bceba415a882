/** Resolves with the result of a page, dialog or panel when it closes. Null if the user has closed it without a choice. */
export type LayerResult<Result = never> = Promise<Result | null>
