import { useState } from 'react'
import { HsvColor } from './hsv_color.ts'

export interface ColorPickerProps {
  readonly color: number
  readonly onColorChanged: (color: number) => void
}

/** Returns the colour of a picker as hue, saturation and value, and a function that changes some of them. */
export function useHsv({ color, onColorChanged }: ColorPickerProps) {
  const [lastHsv, setLastHsv] = useState(() => HsvColor.fromArgb(color))
  const hsv = HsvColor.follow(lastHsv, color)
  const change = (part: Partial<HsvColor>) => {
    const next = { ...hsv, ...part }
    setLastHsv(next)
    onColorChanged(HsvColor.toArgb(next))
  }
  return [hsv, change] as const
}
