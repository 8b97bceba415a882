import { Component, type ReactNode, StrictMode, useState } from 'react'
import { createRoot } from 'react-dom/client'
import { sleep } from '#common/time/sleep.ts'
import { AsyncNotifier, Notifier } from './notifier.ts'
import { asyncNotifierProvider, notifierProvider, provider } from './provider.ts'
import { ProviderContainer } from './provider_container.ts'
import { ProviderScope, useNotifier, useWatch } from './provider_scope.tsx'

/** How often each component was rendered, and how often each provider was built and disposed. */
const counts: Record<string, number> = {}
const count = (what: string) => {
  counts[what] = (counts[what] ?? 0) + 1
}

interface Entry {
  readonly title: string
  readonly stars: number
}

class Entries extends Notifier<readonly Entry[]> {
  build(): readonly Entry[] {
    return ['Monday', 'Tuesday'].map((title) => ({ title, stars: 0 }))
  }

  star(title: string) {
    this.state = this.state.map((entry) =>
      entry.title === title ? { ...entry, stars: entry.stars + 1 } : entry,
    )
  }

  removeLast() {
    this.state = this.state.slice(0, -1)
  }
}
const entriesProvider = notifierProvider('entriesProvider', () => new Entries())

class Weather extends AsyncNotifier<string> {
  async build() {
    count('weather built')
    this.ref.onDispose(() => count('weather disposed'))
    await sleep(20)
    return 'sunny'
  }
}
const weatherProvider = asyncNotifierProvider('weatherProvider', () => new Weather(), { autoDispose: true })

const brokenProvider = provider('brokenProvider', (ref): string => {
  if (ref.watch(entriesProvider).length < 2) throw new Error('too few entries')
  return 'enough entries'
})

function Titles() {
  count('titles')
  const titles = useWatch(entriesProvider, (entries) => entries.map(({ title }) => title).join())
  return titles.split(',').map((title, index) => <Stars key={title} index={index} />)
}

/** A row that throws if its entry has been removed. Rows of the app can do this too, until their list is rendered again. */
function Stars({ index }: { readonly index: number }) {
  const entry = useWatch(entriesProvider, (entries) => {
    const found = entries[index]
    if (!found) throw new Error('no such entry')
    return found
  })
  const entries = useNotifier(entriesProvider)
  count(entry.title)
  return (
    <button type="button" onClick={() => entries.star(entry.title)}>
      {`${entry.title} ${'★'.repeat(entry.stars)}`.trim()}
    </button>
  )
}

function Page({ name }: { readonly name: string }) {
  return `${name}: ${useWatch(weatherProvider).value ?? 'loading'}`
}

class Boundary extends Component<{ readonly children: ReactNode }> {
  override state = { message: '' }

  static getDerivedStateFromError(error: Error) {
    return { message: error.message }
  }

  override render() {
    return this.state.message || this.props.children
  }
}

function Enough() {
  return useWatch(brokenProvider)
}

function Diary() {
  const [page, setPage] = useState(0)
  const entries = useNotifier(entriesProvider)
  return (
    <>
      <Titles />
      {page < 2 && <Page key={page} name={`page ${page}`} />}
      <button type="button" onClick={() => setPage(page + 1)}>
        next page
      </button>
      <button type="button" onClick={() => entries.removeLast()}>
        remove
      </button>
      <Boundary>
        <Enough />
      </Boundary>
    </>
  )
}

Object.assign(window, { counts })
createRoot(document.body.appendChild(document.createElement('main'))).render(
  <StrictMode>
    <ProviderScope value={new ProviderContainer()}>
      <Diary />
    </ProviderScope>
  </StrictMode>,
)
