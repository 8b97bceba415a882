/**
 * Jobs are started by the APIs of their features. The page gets their state from `PageStartApi.start` and from `jobChanged`
 * events.
 */
export interface JobCancellationApi {
  cancel(id: number): void
}
