/*
 * Runs the executor with tasks that fail on purpose, to check its progress reports and its random
 * starting point.
 */
import { expect, test } from 'vitest'
import { executeTasks } from './sync_task_executor.ts'

test('does not report 100% when it gives up', async () => {
  const tasks = Array.from({ length: 40 }, () => ({ label: '', perform: () => Promise.reject(new Error()) }))
  const reported: number[] = []
  const progress = (done: number) => reported.push(done)
  await executeTasks(tasks, { type: 'local', signal: new AbortController().signal, log: () => {}, progress })
  // The first nine failures count as done; from the tenth in a row on, progress stops, so 40 is
  // never reached.
  expect(Math.max(...reported)).toBeLessThan(40)
})

test('uploads all other files although some are always refused', async () => {
  const arrived = new Set<string>()
  const tasks = Array.from({ length: 40 }, (_, index) => ({
    label: `${index}`,
    async perform() {
      if (index < 30) throw new Error('No such name here')
      arrived.add(this.label)
    },
  }))
  const { signal } = new AbortController()
  // Only a start at index 21 to 30 meets fewer than ten refusals before task 30, so about one run
  // in four delivers all ten.
  for (let run = 0; arrived.size < 10; run++) {
    expect(run).toBeLessThan(1000)
    const options = { signal, log: () => {}, progress: () => {} }
    expect(await executeTasks(tasks, { type: 'webDav', ...options })).toMatchObject({
      failedCount: expect.any(Number),
    })
  }
})
