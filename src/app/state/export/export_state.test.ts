/*
 * Runs the export selection against an in-process core and checks that its count belongs to the
 * latest selection. The transport holds back each count after the core has computed it, and the
 * test releases the answers newest first.
 */
import { expect, test, vi } from 'vitest'
import { setCallTransport } from '#app/bridge/core.ts'
import { CalendarDay } from '#common/time/calendar_day.ts'
import { sleep } from '#common/time/sleep.ts'
import { AppDb } from '#core/db/app_db.ts'
import { rowOf } from '#core/db/test_diary.ts'
import { startInProcessCore } from '../../../../test/in_process_core.ts'
import { exportStateProvider } from './export_state.ts'

test('counts the entries of the latest selection, including new ones', async () => {
  const { container, locator, call } = await startInProcessCore()
  const db = locator.get(AppDb)
  db.run('DELETE FROM vomo_diary_piece')
  const entry = (id: string, month: number) => rowOf.diary(id, { date: CalendarDay.of(2024, month, 1) })
  db.add({ diaries: [entry('a', 1), entry('b', 1), entry('c', 2)] } as never)
  const waiting: (() => void)[] = []
  setCallTransport(async (name, args) => {
    const answer = await call(name, args)
    if (name === 'export.count') await new Promise<void>((resolve) => waiting.push(resolve))
    return answer
  })
  // The provider is disposed automatically, so this listener keeps it alive until `end()`.
  const end = container.listen(exportStateProvider, () => {})
  const exportState = container.notifier(exportStateProvider)
  const count = () => container.read(exportStateProvider).count
  exportState.begin({ startDate: CalendarDay.of(2024, 1, 1), endDate: CalendarDay.of(2024, 1, 31) })
  exportState.changeRange(CalendarDay.of(2024, 2, 1), CalendarDay.of(2024, 2, 29))
  // Two requests count the entries of a selection, and the third one follows because entries were added.
  await vi.waitFor(() => expect(waiting).toHaveLength(3))
  // January has two entries and February one, so an accepted answer to the first request would
  // show as 2. The pause lets each answer reach the state before the check.
  for (const answer of waiting.toReversed()) {
    answer()
    await sleep(20)
    expect(count()).toBe(1)
  }

  setCallTransport(call)
  db.add({ diaries: [entry('d', 2)] } as never)
  // February now has c and d.
  await vi.waitFor(() => expect(count()).toBe(2))
  end()
})
