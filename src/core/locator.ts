/** A class, also one whose constructor is its own affair. */
interface ServiceType<T> {
  readonly name: string
  readonly prototype: T
}

/** The one registry of long-lived services: each is made when it is first asked for and lives as long as the core. */
export class Locator {
  readonly #factories = new Map<ServiceType<unknown>, () => unknown>()
  readonly #made = new Map<ServiceType<unknown>, unknown>()

  registerLazySingleton<T>(type: ServiceType<T>, make: () => T): void {
    if (this.#factories.has(type)) throw new Error(`${type.name} is registered already`)
    this.#factories.set(type, make)
  }

  get<T>(type: ServiceType<T>): T {
    if (!this.#made.has(type)) {
      const make = this.#factories.get(type)
      if (!make) throw new Error(`No service ${type.name} is registered`)
      this.#made.set(type, make())
    }
    return this.#made.get(type) as T
  }

  /** The service if anybody has asked for it yet; for the end, which should start nothing. */
  made<T>(type: ServiceType<T>): T | undefined {
    return this.#made.get(type) as T | undefined
  }

  /** Whoever asks next gets a new one. */
  forget(type: ServiceType<unknown>): void {
    this.#made.delete(type)
  }
}
