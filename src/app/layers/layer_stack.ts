import { type ReadonlySignal, signal } from '@preact/signals-core'

/** Asked before Back, Escape, a tap outside or a drag closes a layer; false keeps it open. */
export type PopGuard = () => boolean | Promise<boolean>

export interface LayerPlan<View> {
  readonly view: View
  readonly name?: string | undefined
  /** Lets whoever knows the tag close the layer, wherever it lies. */
  readonly tag?: string | undefined
}

let count = 0

/** One thing that lies open: a page, a dialog, a sheet. */
export class Layer<View> {
  readonly id = ++count
  readonly view: View
  readonly name: string | undefined
  readonly tag: string | undefined
  readonly guards = new Set<PopGuard>()
  readonly closed: Promise<unknown>
  /** It may still be seen, on its way out. */
  isClosed = false
  /** What somebody has set in it and not confirmed yet. */
  shown: unknown = null
  #close: (result: unknown) => void = () => {}

  constructor({ view, name, tag }: LayerPlan<View>) {
    this.view = view
    this.name = name
    this.tag = tag
    this.closed = new Promise((resolve) => {
      this.#close = resolve
    })
  }

  close(result: unknown): void {
    this.isClosed = true
    this.#close(result ?? null)
  }

  /** A layer that asks somebody is asked only once until it knows. */
  mayPop(): Promise<boolean> {
    this.#asked ??= this.#ask().finally(() => {
      this.#asked = undefined
    })
    return this.#asked
  }

  #asked: Promise<boolean> | undefined

  async #ask(): Promise<boolean> {
    for (const guard of this.guards) if (!(await guard())) return false
    return true
  }
}

/** All that lies open, the first page at the bottom. It knows nothing of how it is drawn. */
export class LayerStack<View> {
  readonly #layers = signal<readonly Layer<View>[]>([])

  get layers(): ReadonlySignal<readonly Layer<View>[]> {
    return this.#layers
  }

  /** Answers what the layer is closed with, and null when it is closed without a result. */
  push<Result>(plan: LayerPlan<View>): Promise<Result | null> {
    const layer = new Layer(plan)
    this.#layers.value = [...this.#layers.value, layer]
    return layer.closed as Promise<Result | null>
  }

  /** The first page always stays. */
  get canPop(): boolean {
    return this.#layers.value.length > 1
  }

  pop(result?: unknown): void {
    if (this.canPop) this.#remove(this.#layers.value.at(-1), result)
  }

  /** Closes the uppermost layer if it lets itself be closed, and tells whether it did. */
  async maybePop(result?: unknown): Promise<boolean> {
    const layer = this.#layers.value.at(-1)
    if (!layer || !this.canPop || !(await layer.mayPop())) return false
    return this.#remove(layer, result)
  }

  /** For an answer that comes late: the person may have closed the layer, or opened another one on it. */
  close(layer: Layer<View>, result?: unknown): void {
    this.#remove(layer, result)
  }

  dismiss(tag: string, result?: unknown): void {
    this.#remove(
      this.#layers.value.findLast((layer) => layer.tag === tag),
      result,
    )
  }

  #remove(layer: Layer<View> | undefined, result: unknown): boolean {
    const left = this.#layers.value.filter((other) => other !== layer)
    if (!layer || left.length === this.#layers.value.length) return false
    this.#layers.value = left
    layer.close(result)
    return true
  }
}
