import { classifyError } from '#common/errors/error_reason.ts'
import type { Job, JobKind, JobProgress } from '#common/jobs/job.ts'
import type { PageEventBus } from '#core/page_event_bus.ts'

/** Passed to a running job, which reports its progress with `reportProgress` and must stop soon after `signal` is aborted. */
export interface JobContext {
  readonly signal: AbortSignal
  reportProgress(progress: JobProgress): void
}

interface Running {
  readonly controller: AbortController
  readonly end: Promise<void>
}

const minUpdateInterval = 100

/**
 * Runs jobs that take long enough to show their progress, such as sync, import, export and clean-up. A job continues when the
 * page that started it is closed. Only one job of each kind runs at a time.
 */
export class Jobs {
  readonly #eventBus: PageEventBus
  readonly #report: (error: unknown) => void
  readonly #latest = new Map<string, Job>()
  readonly #running = new Map<number, Running>()
  #count = 0

  constructor(eventBus: PageEventBus, report: (error: unknown) => void) {
    this.#eventBus = eventBus
    this.#report = report
  }

  /** Returns the latest job of each kind. */
  list(): readonly Job[] {
    return [...this.#latest.values()]
  }

  /** Starts a job. If a job of the same kind is running already, returns the running job instead. */
  start<Result>(kind: JobKind<Result>, work: (context: JobContext) => Promise<Result>): Job<Result> {
    const latest = this.#latest.get(kind.name) as Job<Result> | undefined
    if (latest?.status === 'running') return latest
    const job: Job<Result> = {
      id: ++this.#count,
      kind: kind.name,
      status: 'running',
      progress: { done: 0, total: 0 },
    }
    const controller = new AbortController()
    this.#publish(job)
    this.#running.set(job.id, { controller, end: this.#run(job, controller.signal, work) })
    return job
  }

  cancel(id: number): void {
    this.#running.get(id)?.controller.abort()
  }

  /** Cancels all jobs, and waits until they have stopped. */
  async end(): Promise<void> {
    const running = [...this.#running.values()]
    for (const { controller } of running) controller.abort()
    await Promise.all(running.map(({ end }) => end))
  }

  async #run<Result>(job: Job<Result>, signal: AbortSignal, work: (context: JobContext) => Promise<Result>) {
    let { progress } = job
    let lastUpdate = 0
    const reportProgress = (next: JobProgress) => {
      progress = next
      const time = performance.now()
      if (time - lastUpdate < minUpdateInterval) return
      lastUpdate = time
      this.#publish({ ...job, progress })
    }
    try {
      const result = await work({ signal, reportProgress })
      this.#publish({ ...job, progress, status: 'done', result })
    } catch (error) {
      if (signal.aborted) this.#publish({ ...job, progress, status: 'cancelled' })
      else {
        this.#report(error)
        this.#publish({ ...job, progress, status: 'failed', reason: classifyError(error) })
      }
    } finally {
      this.#running.delete(job.id)
    }
  }

  #publish(job: Job): void {
    this.#latest.set(job.kind, job)
    this.#eventBus.emit('jobChanged', job)
  }
}
