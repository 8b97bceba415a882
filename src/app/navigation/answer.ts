/** What the person answers to what was opened. Null when it closed without an answer. */
export type Answer<Result = never> = Promise<Result | null>
