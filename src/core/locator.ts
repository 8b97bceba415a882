/** A class, also one whose constructor is its own affair. */
interface ServiceType<T> {
  readonly name: string
  readonly prototype: T
}

/** The one registry of long-lived services: each is made when it is first asked for and lives as long as the core. */
export class Locator {
  readonly #factories = new Map<string, () => unknown>()
  readonly #made = new Map<string, unknown>()
  readonly #typeIds = new Map<unknown, number>()

  registerLazySingleton<T>(type: ServiceType<T>, make: () => T, name = ''): void {
    const key = this.#key(type, name)
    if (this.#factories.has(key)) throw new Error(`${type.name} is registered already`)
    this.#factories.set(key, make)
  }

  get<T>(type: ServiceType<T>, name = ''): T {
    const key = this.#key(type, name)
    if (!this.#made.has(key)) {
      const make = this.#factories.get(key)
      if (!make) throw new Error(`No service ${type.name}${name && ` "${name}"`} is registered`)
      this.#made.set(key, make())
    }
    return this.#made.get(key) as T
  }

  /** The service if anybody has asked for it yet; for the end, which should start nothing. */
  made<T>(type: ServiceType<T>): T | undefined {
    return this.#made.get(this.#key(type, '')) as T | undefined
  }

  /** Whoever asks next gets a new one. */
  forget(type: ServiceType<unknown>): void {
    this.#made.delete(this.#key(type, ''))
  }

  /** Two classes may share a name, so each gets a number of its own. */
  #key(type: unknown, name: string): string {
    const id = this.#typeIds.get(type) ?? this.#typeIds.size
    this.#typeIds.set(type, id)
    return `${id}:${name}`
  }
}
