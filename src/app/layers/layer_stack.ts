import { type ReadonlySignal, signal } from '@preact/signals-core'

/** Called before Back, Escape, a tap outside or a drag closes a page or dialog. Returns false to keep it open. */
export type PopGuard = () => boolean | Promise<boolean>

interface LayerPlan<View> {
  readonly view: View
  readonly name?: string | undefined
  /** Name by which `dismiss` finds and closes a panel or popover, even if others are open above it. */
  readonly tag?: string | undefined
}

let count = 0

/** An open page, dialog, sheet or menu. */
export class Layer<View> {
  readonly id = ++count
  readonly view: View
  readonly name: string | undefined
  readonly tag: string | undefined
  readonly guards = new Set<PopGuard>()
  readonly closed: Promise<unknown>
  /** Whether this page or dialog was closed. It may still be visible while it moves out. */
  isClosed = false
  /** Value that the user has chosen in a menu and not confirmed yet, or null. */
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

  /**
   * Asks the guards whether this page or dialog may close. While they wait for the user, further calls get the same promise, so
   * that no question appears twice.
   */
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

/** The open pages, dialogs and sheets, with the first page at the bottom. This class doesn't know how they are rendered. */
export class LayerStack<View> {
  readonly #layers = signal<readonly Layer<View>[]>([])

  get layers(): ReadonlySignal<readonly Layer<View>[]> {
    return this.#layers
  }

  /** Opens a page or dialog. Resolves when it closes: with its result, or with null if it has none. */
  push<Result>(plan: LayerPlan<View>): Promise<Result | null> {
    const layer = new Layer(plan)
    this.#layers.value = [...this.#layers.value, layer]
    return layer.closed as Promise<Result | null>
  }

  /** Whether the top page or dialog can close. The first page always stays open. */
  get canPop(): boolean {
    return this.#layers.value.length > 1
  }

  pop(result?: unknown): void {
    if (this.canPop) this.#remove(this.#layers.value.at(-1), result)
  }

  /** Closes the top page or dialog unless one of its guards refuses. Returns whether it was closed. */
  async maybePop(result?: unknown): Promise<boolean> {
    const layer = this.#layers.value.at(-1)
    if (!layer || !this.canPop || !(await layer.canClose())) return false
    return this.#remove(layer, result)
  }

  /**
   * Closes a page or dialog whose result arrives late: the user may have closed it meanwhile, or opened another one above it.
   */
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
