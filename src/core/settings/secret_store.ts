import { BackedUpJsonFile } from './backed_up_json_file.ts'

/** Stores tokens and passwords in a file that only its owner can read, outside everything that is backed up or exported. */
export class SecretStore {
  readonly #record: BackedUpJsonFile<string>

  private constructor(record: BackedUpJsonFile<string>) {
    this.#record = record
  }

  static async open(file: string): Promise<SecretStore> {
    return new SecretStore(await BackedUpJsonFile.open(file, (value) => typeof value === 'string'))
  }

  get(key: string): string | undefined {
    return this.#record.get(key)
  }

  put(key: string, value: string): Promise<void> {
    this.#record.set(key, value)
    return this.flushed()
  }

  remove(key: string): Promise<void> {
    this.#record.remove(key)
    return this.flushed()
  }

  flushed(): Promise<void> {
    return this.#record.flushed()
  }

  /** Stops the pending backup copy of the file with the secrets. Must be called before another program writes this file. */
  end(): void {
    this.#record.end()
  }
}
