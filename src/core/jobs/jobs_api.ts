/** Jobs are started by the calls of their features; `jobChanged` and the page's start tell how they stand. */
export interface JobsApi {
  cancel(id: number): void
}
