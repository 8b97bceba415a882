/*
 * Checks `Jobs` through what it lists, what it emits as `jobChanged` and which errors it passes to
 * `report`. Each test builds its own set with `startJobs`, so ids, events and the latest job of a
 * kind don't carry over from one test to the next.
 */
import { expect, test, vi } from 'vitest'
import type { Job, JobKind } from '#common/jobs/job.ts'
import { PageEventBus } from '#core/page_event_bus.ts'
import { Jobs } from './jobs.ts'

const counting: JobKind<number> = { name: 'counting' }

function startJobs() {
  const eventBus = new PageEventBus()
  const reported: Job[] = []
  eventBus.onEvent((_, value) => reported.push(value as Job))
  const report = vi.fn()
  return { jobs: new Jobs(eventBus, report), reported, report }
}

test('reports a job from start to result without too many events, and runs one of each kind', async () => {
  const { jobs, reported } = startJobs()
  let finish = () => {}
  const job = jobs.start(counting, async ({ reportProgress }) => {
    // The first call is published and the rest fall within the 100 ms interval, so the list still
    // shows 1 while the job runs. With the start and the result that makes three events, and the
    // last one carries 1000.
    for (let done = 1; done <= 1000; done++) reportProgress({ done, total: 1000 })
    await new Promise<void>((resolve) => {
      finish = resolve
    })
    return 42
  })
  expect(jobs.start(counting, async () => 0).id).toBe(job.id)
  expect(jobs.list()).toMatchObject([{ status: 'running', progress: { done: 1 } }])
  finish()
  await vi.waitFor(() =>
    expect(jobs.list()).toMatchObject([{ status: 'done', result: 42, progress: { done: 1000 } }]),
  )
  expect(reported).toHaveLength(3)
  expect(jobs.start(counting, async () => 0).id).not.toBe(job.id)
})

test('reports that a job was cancelled, or why it failed', async () => {
  const { jobs, report } = startJobs()
  const waitForAbort = ({ signal }: { signal: AbortSignal }) =>
    new Promise<number>((_, reject) => signal.addEventListener('abort', () => reject(signal.reason)))
  // `start` calls the work synchronously, so its abort listener is already attached when `cancel`
  // runs.
  jobs.cancel(jobs.start(counting, waitForAbort).id)
  await vi.waitFor(() => expect(jobs.list()).toMatchObject([{ status: 'cancelled' }]))
  expect(report).not.toHaveBeenCalled()

  jobs.start(counting, async () => {
    throw Object.assign(new Error('write'), { code: 'ENOSPC' })
  })
  await vi.waitFor(() => expect(jobs.list()).toMatchObject([{ status: 'failed', reason: 'errorNoSpace' }]))

  jobs.start(counting, waitForAbort)
  await jobs.end()
  expect(jobs.list()).toMatchObject([{ status: 'cancelled' }])
})
