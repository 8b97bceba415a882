/** A class that can be registered as a service. Its constructor may be private. */
interface ServiceType<T> {
  readonly name: string
  readonly prototype: T
}

/** The registry of long-lived services. Each service is created when it is first requested, and lives as long as the core. */
export class ServiceLocator {
  readonly #factories = new Map<ServiceType<unknown>, () => unknown>()
  readonly #instances = new Map<ServiceType<unknown>, unknown>()

  registerLazySingleton<T>(type: ServiceType<T>, create: () => T): void {
    if (this.#factories.has(type)) throw new Error(`${type.name} is registered already`)
    this.#factories.set(type, create)
  }

  get<T>(type: ServiceType<T>): T {
    if (!this.#instances.has(type)) {
      const create = this.#factories.get(type)
      if (!create) throw new Error(`No service ${type.name} is registered`)
      this.#instances.set(type, create())
    }
    return this.#instances.get(type) as T
  }

  /**
   * Returns a service if it has been created already. Used when the core ends, because it must not create new services then.
   */
  getIfCreated<T>(type: ServiceType<T>): T | undefined {
    return this.#instances.get(type) as T | undefined
  }

  /** Forgets the instance of a service. The next request creates a new one. */
  forget(type: ServiceType<unknown>): void {
    this.#instances.delete(type)
  }
}
