const units = [
  { name: 'B', size: 1 },
  { name: 'KB', size: 1024 },
  { name: 'MB', size: 1024 ** 2 },
] as const

const largest = { name: 'GB', size: 1024 ** 3 }

/** 0.19KB, 1.5MB: a tenth of a unit is enough to use it, and what lies beyond two decimals is cut. */
export function formatSize(bytes: number): string {
  const unit = units.find(({ size }) => bytes < 102.4 * size) ?? largest
  const [whole, decimals = '0'] = String(bytes / unit.size).split('.')
  return `${whole}.${decimals.slice(0, 2)}${unit.name}`
}
