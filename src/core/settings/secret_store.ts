import { RecordFile } from './record_file.ts'

/** Tokens and passwords: a file for its owner's eyes only, outside everything that is backed up or exported. */
export class SecretStore {
  readonly #record: RecordFile<string>

  private constructor(record: RecordFile<string>) {
    this.#record = record
  }

  static async open(file: string): Promise<SecretStore> {
    return new SecretStore(await RecordFile.open(file, (value) => typeof value === 'string'))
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

  /** Another program has the file from now on. */
  end(): void {
    this.#record.end()
  }
}
