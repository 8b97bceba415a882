import { validBodyOrPlainText } from '#common/body/valid_body_or_plain_text.ts'

/** A template for entries that another user has published. */
export interface MarketTemplate {
  readonly uid: string
  readonly name: string
  readonly author: string
  /** Text of the template: delta operations as JSON, like an entry's body. */
  readonly content: string
  /** Whether the template has been approved: 1 if it has, 0 if it still has to be reviewed. */
  readonly status: number
  readonly email: string
  readonly createdAt: string
}

const textOf = (value: unknown): string =>
  value === undefined || value === null
    ? ''
    : typeof value === 'object'
      ? JSON.stringify(value)
      : String(value)

export const MarketTemplate = {
  /**
   * Converts a template from the server's JSON. Never fails: values of a wrong type are converted, and missing ones become
   * empty.
   */
  fromJson(json: Readonly<Record<string, unknown>>): MarketTemplate {
    const status = textOf(json.status)
    return {
      uid: textOf(json.uid),
      name: textOf(json.name),
      author: textOf(json.author),
      content: validBodyOrPlainText(textOf(json.content)),
      status: /^[+-]?\d+$/.test(status) ? Number(status) : 0,
      email: textOf(json.email),
      createdAt: textOf(json.created_at),
    }
  },
}
