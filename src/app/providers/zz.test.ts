import { test } from 'vitest'
import { Notifier } from '/work/main/src/app/providers/notifier.ts'
import { family, notifierProvider, provider, scopedValue } from '/work/main/src/app/providers/provider.ts'
import { ProviderContainer } from '/work/main/src/app/providers/provider_container.ts'

class V extends Notifier<number> {
  build(): number {
    return 1
  }
  set(n: number) {
    this.state = n
  }
}
test('perf', () => {
  for (let round = 0; round < 4; round++) {
    const root = new ProviderContainer()
    const configs = Array.from({ length: 15 }, (_, i) => notifierProvider(`c${i}`, () => new V()))
    const shared = configs.map((c, i) =>
      provider(`s${i}`, (ref) => ref.watch(c) + ref.watch(configs[(i + 1) % 15]!)),
    )
    const cell = scopedValue<number>('cell')
    const own = shared.map((s, i) =>
      provider(`o${i}`, (ref) => ref.watch(s) + ref.watch(cell), { autoDispose: true }),
    )
    const selected = family((id: number) =>
      provider(`sel${id}`, (ref) => ref.watch(configs[0]!) === id, { autoDispose: true }),
    )
    const t0 = performance.now()
    const cells = Array.from({ length: 1000 }, (_, i) => {
      const c = new ProviderContainer({ parent: root, overrides: [cell.overrideWith(i)] })
      for (const p of own) c.listen(p, () => {})
      for (const p of shared) c.listen(p, () => {})
      c.listen(selected(i), () => {})
      return c
    })
    const t1 = performance.now()
    root.notifier(configs[3]!).set(5)
    const t2 = performance.now()
    for (let i = 0; i < 1000; i++) for (const p of own) cells[i]!.read(p)
    const t3 = performance.now()
    for (const c of cells) c.dispose()
    const t4 = performance.now()
    console.log(
      `1000 cells x 31 listens: ${(t1 - t0).toFixed(1)} ms; one change to 4000 listeners ${(t2 - t1).toFixed(1)}; 15000 reads ${(t3 - t2).toFixed(1)}; dispose ${(t4 - t3).toFixed(1)}`,
    )
  }
})
