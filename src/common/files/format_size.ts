const units = [
  { name: 'B', size: 1 },
  { name: 'KB', size: 1024 },
  { name: 'MB', size: 1024 ** 2 },
] as const

const largestUnit = { name: 'GB', size: 1024 ** 3 }

/**
 * Formats a size in bytes, such as "0.19KB" or "1.5MB". From a tenth of a unit on, that unit is used: 200 bytes are "0.19KB".
 * Only two decimals are kept, without rounding.
 */
export function formatSize(bytes: number): string {
  const unit = units.find(({ size }) => bytes < 102.4 * size) ?? largestUnit
  const [whole, decimals = '0'] = String(bytes / unit.size).split('.')
  return `${whole}.${decimals.slice(0, 2)}${unit.name}`
}
