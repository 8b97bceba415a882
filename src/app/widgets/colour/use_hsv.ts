import { useState } from 'react'
import { HsvColor } from './hsv_color.ts'

export interface ColorPickerProps {
  readonly color: number
  readonly onColorChanged: (color: number) => void
}

/** The colour under the finger, and the way to change a part of it. */
export function useHsv({ color, onColorChanged }: ColorPickerProps) {
  const [found, setFound] = useState(() => HsvColor.fromArgb(color))
  const hsv = HsvColor.follow(found, color)
  const change = (part: Partial<HsvColor>) => {
    const next = { ...hsv, ...part }
    setFound(next)
    onColorChanged(HsvColor.toArgb(next))
  }
  return [hsv, change] as const
}
