import * as fields from '#common/records/field.ts'

const types = {
  text: { sql: 'TEXT', field: fields.text() },
  integer: { sql: 'INTEGER', field: fields.integer() },
  real: { sql: 'REAL', field: fields.real() },
  boolean: { sql: 'INTEGER', field: fields.boolean() },
}

/** A column of a database table. `Optional` is true if an insert may leave the column out. */
export class Column<Value = unknown, Optional extends boolean = boolean> {
  readonly type: keyof typeof types
  readonly optional: Optional
  readonly isNullable: boolean
  readonly defaultValue: Value | undefined
  readonly #reference: string | undefined

  constructor(
    type: keyof typeof types,
    optional: Optional,
    isNullable = false,
    defaultValue?: Value,
    reference?: string,
  ) {
    this.type = type
    this.optional = optional
    this.isNullable = isNullable
    this.defaultValue = defaultValue
    this.#reference = reference
  }

  default(value: Value): Column<Value, true> {
    return new Column<Value, true>(this.type, true, this.isNullable, value, this.#reference)
  }

  nullable(): Column<Value | null, true> {
    return new Column<Value | null, true>(this.type, true, true, this.defaultValue, this.#reference)
  }

  /**
   * Adds a reference to another table to the column's definition. SQLite doesn't enforce it, because rows arrive from other
   * devices in any order.
   */
  references(target: string): Column<Value, Optional> {
    return new Column(this.type, this.optional, this.isNullable, this.defaultValue, target)
  }

  /**
   * Returns the field that reads the column's value in a row. The field has no default, because a complete row contains every
   * value.
   */
  get field(): fields.Field {
    const field: fields.Field = types[this.type].field
    return this.isNullable ? field.nullable() : field
  }

  /** Returns the SQL that defines the column in CREATE TABLE and ALTER TABLE. */
  definition(name: string): string {
    const parts = [`"${name}"`, types[this.type].sql, this.isNullable ? 'NULL' : 'NOT NULL']
    if (this.defaultValue !== undefined) parts.push('DEFAULT', this.#defaultLiteral)
    if (this.type === 'boolean') parts.push(`CHECK ("${name}" IN (0, 1))`)
    if (this.#reference) parts.push('REFERENCES', this.#reference)
    return parts.join(' ')
  }

  get #defaultLiteral(): string {
    const value = this.defaultValue
    if (typeof value === 'string') return `'${value.replaceAll("'", "''")}'`
    return this.type === 'real' ? this.field.codec.toJsonText(value) : String(Number(value))
  }
}

export const text = () => new Column<string, false>('text', false)
export const integer = <Value extends number = number>() => new Column<Value, false>('integer', false)
export const real = () => new Column<number, false>('real', false)
export const boolean = () => new Column<boolean, false>('boolean', false)
