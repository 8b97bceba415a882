import { type ReadonlySignal, signal } from '@preact/signals-core'

/** Called before Back, Escape, a tap outside or a drag closes a layer. Returns false to keep it open. */
export type PopGuard = () => boolean | Promise<boolean>

interface LayerPlan<View> {
  readonly view: View
  readonly name?: string | undefined
  /** Name by which `dismiss` closes the layer, wherever it is in the stack. */
  readonly tag?: string | undefined
}

let count = 0

/** Something that is open: a page, a dialog or a sheet. */
export class Layer<View> {
  readonly id = ++count
  readonly view: View
  readonly name: string | undefined
  readonly tag: string | undefined
  readonly guards = new Set<PopGuard>()
  readonly closed: Promise<unknown>
  /** A closed layer may still be visible while it moves out. */
  isClosed = false
  /** What the user has chosen in the layer and not confirmed yet. */
  unconfirmedValue: unknown = null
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

  /** Asks the guards. While they wait for the user, further calls get the same promise, so that no question appears twice. */
  canClose(): Promise<boolean> {
    this.#guardsResult ??= this.#askGuards().finally(() => {
      this.#guardsResult = undefined
    })
    return this.#guardsResult
  }

  #guardsResult: Promise<boolean> | undefined

  async #askGuards(): Promise<boolean> {
    for (const guard of this.guards) if (!(await guard())) return false
    return true
  }
}

/** All open layers, with the first page at the bottom. It doesn't know how they are rendered. */
export class LayerStack<View> {
  readonly #layers = signal<readonly Layer<View>[]>([])

  get layers(): ReadonlySignal<readonly Layer<View>[]> {
    return this.#layers
  }

  /** Opens a layer. Resolves with the result with which it is closed, or null without one. */
  push<Result>(plan: LayerPlan<View>): Promise<Result | null> {
    const layer = new Layer(plan)
    this.#layers.value = [...this.#layers.value, layer]
    return layer.closed as Promise<Result | null>
  }

  /** The first page always stays open. */
  get canPop(): boolean {
    return this.#layers.value.length > 1
  }

  pop(result?: unknown): void {
    if (this.canPop) this.#remove(this.#layers.value.at(-1), result)
  }

  /** Closes the top layer if its guards agree. Returns whether it was closed. */
  async maybePop(result?: unknown): Promise<boolean> {
    const layer = this.#layers.value.at(-1)
    if (!layer || !this.canPop || !(await layer.canClose())) return false
    return this.#remove(layer, result)
  }

  /** For results that arrive late: the user may have closed the layer meanwhile, or opened another one above it. */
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
    const remaining = this.#layers.value.filter((other) => other !== layer)
    if (!layer || remaining.length === this.#layers.value.length) return false
    this.#layers.value = remaining
    layer.close(result)
    return true
  }
}
