import Delta, { type Op } from 'quill-delta'
import { parseInsertsLosslessly } from '#common/body/body_inserts.ts'
import { LosslessJson } from '#common/body/lossless_json.ts'
import type { BodyLine } from './body_lines.ts'

/** Returns the body with one to-do item checked or unchecked. Everything else stays exactly as it is stored. */
export function withToggledTodo(body: string, { end, format }: BodyLine): string {
  const list = format.list === 'checked' ? 'unchecked' : 'checked'
  const change = new Delta().retain(end).retain(1, { list })
  const { ops } = new Delta(parseInsertsLosslessly(body) as Op[]).compose(change)
  // `compose` can put `attributes` before `insert`, but stored operations begin with `insert`.
  return LosslessJson.stringify(ops.map(({ insert, attributes }) => ({ insert, attributes })))
}
