import { DiaryImage } from './diary_image.tsx'

interface Props {
  readonly path: string
  readonly size: number
  readonly radius?: number
}

/** A square picture in a grid. */
export function DiarySquareImage({ path, size, radius }: Props) {
  return <DiaryImage path={path} width={size} height={size} radius={radius} />
}
