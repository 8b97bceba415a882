import { reasonOf } from '#common/errors/error_reason.ts'
import type { Job, JobKind, JobProgress } from '#common/jobs/job.ts'
import type { News } from '#core/news.ts'

/** What a work is given: it tells how far it is, and stops soon after the signal. */
export interface Task {
  readonly signal: AbortSignal
  tell(progress: JobProgress): void
}

interface Running {
  readonly stop: AbortController
  readonly end: Promise<void>
}

const pauseBetweenNews = 100

/**
 * Sync, import, export, clean-up: what takes long enough to be watched. A work goes on when the page that began it is
 * gone, and one of each kind runs at a time.
 */
export class Jobs {
  readonly #news: News
  readonly #report: (error: unknown) => void
  readonly #latest = new Map<string, Job>()
  readonly #running = new Map<number, Running>()
  #count = 0

  constructor(news: News, report: (error: unknown) => void) {
    this.#news = news
    this.#report = report
  }

  /** The latest of each kind. */
  list(): readonly Job[] {
    return [...this.#latest.values()]
  }

  /** Begins the work, unless one of its kind is under way: then that one is the answer. */
  start<Result>(kind: JobKind<Result>, work: (task: Task) => Promise<Result>): Job<Result> {
    const latest = this.#latest.get(kind.name) as Job<Result> | undefined
    if (latest?.status === 'running') return latest
    const job: Job<Result> = {
      id: ++this.#count,
      kind: kind.name,
      status: 'running',
      progress: { done: 0, total: 0 },
    }
    const stop = new AbortController()
    this.#tell(job)
    this.#running.set(job.id, { stop, end: this.#run(job, stop.signal, work) })
    return job
  }

  cancel(id: number): void {
    this.#running.get(id)?.stop.abort()
  }

  /** Stops everything and waits until it has stopped. */
  async end(): Promise<void> {
    const running = [...this.#running.values()]
    for (const { stop } of running) stop.abort()
    await Promise.all(running.map(({ end }) => end))
  }

  async #run<Result>(job: Job<Result>, signal: AbortSignal, work: (task: Task) => Promise<Result>) {
    let { progress } = job
    let lastNews = 0
    const tell = (next: JobProgress) => {
      progress = next
      const time = performance.now()
      if (time - lastNews < pauseBetweenNews) return
      lastNews = time
      this.#tell({ ...job, progress })
    }
    try {
      const result = await work({ signal, tell })
      this.#tell({ ...job, progress, status: 'done', result })
    } catch (error) {
      if (signal.aborted) this.#tell({ ...job, progress, status: 'cancelled' })
      else {
        this.#report(error)
        this.#tell({ ...job, progress, status: 'failed', reason: reasonOf(error) })
      }
    } finally {
      this.#running.delete(job.id)
    }
  }

  #tell(job: Job): void {
    this.#latest.set(job.kind, job)
    this.#news.say('jobChanged', job)
  }
}
