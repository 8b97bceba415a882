/**
 * Whether two values are equal, including everything inside them. Binary data is compared last: a thumbnail has many bytes, and
 * two different files nearly always differ in a smaller value too.
 */
export function isDeepEqual<Value>(a: Value, b: Value): boolean {
  if (a === b) return true
  if (typeof a !== 'object' || typeof b !== 'object' || a === null || b === null) return false
  if (a instanceof Uint8Array && b instanceof Uint8Array) {
    return a.length === b.length && a.every((byte, index) => byte === b[index])
  }
  const keys = Object.keys(a) as (keyof Value)[]
  if (keys.length !== Object.keys(b).length || Array.isArray(a) !== Array.isArray(b)) return false
  const isSameAt = (key: keyof Value) => Object.hasOwn(b, key) && isDeepEqual(a[key], b[key])
  const isBytes = (key: keyof Value) => a[key] instanceof Uint8Array
  return (
    keys.every((key) => isBytes(key) || isSameAt(key)) && keys.every((key) => !isBytes(key) || isSameAt(key))
  )
}
