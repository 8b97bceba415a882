/**
 * One row in a layout for several images: the relative widths of its images, and its relative height in the layout's preview.
 */
interface LayoutRow {
  readonly weights: readonly number[]
  readonly flex: number
}

/** A layout for a group of up to nine images in an entry. */
export interface MediaGroupTemplate {
  /** Id of the layout. Entries store this id, so it must never change. */
  readonly id: string
  readonly count: number
  readonly rows: readonly LayoutRow[]
  /**
   * For layouts whose images don't form even rows: columns and areas of a CSS grid. In `areas` each image has a letter.
   * `squares` contains the letters of the square images, which determine the height. `rows` is then only used for the preview.
   */
  readonly grid?: { readonly columns: string; readonly areas: readonly string[]; readonly squares: string }
}

const row = (...weights: number[]): LayoutRow => ({ weights, flex: 1 })
const tallRow: LayoutRow = { weights: [1], flex: 2 }
const [two, three, four] = [row(1, 1), row(1, 1, 1), row(1, 1, 1, 1)]
/**
 * Columns of a CSS grid: one half, and beside it two columns of small squares. Two squares with the gap between them are as
 * high as the half.
 */
const halfAndTwoColumns = 'calc(50% - var(--gap) / 2) 1fr 1fr'

/** Layouts for groups of images. A new group gets the first layout for its number of images. */
export const mediaGroupTemplates: readonly MediaGroupTemplate[] = [
  { id: 'c1_full', count: 1, rows: [row(1)] },
  { id: 'c2_row', count: 2, rows: [two] },
  { id: 'c2_col', count: 2, rows: [row(1), row(1)] },
  {
    id: 'c3_l1r2',
    count: 3,
    rows: [row(2, 1)],
    grid: { columns: '2fr 1fr', areas: ['a b', 'a c'], squares: 'a' },
  },
  {
    id: 'c3_l2r1',
    count: 3,
    rows: [row(1, 2)],
    grid: { columns: '1fr 2fr', areas: ['a c', 'b c'], squares: 'c' },
  },
  { id: 'c3_row', count: 3, rows: [three] },
  { id: 'c4_grid', count: 4, rows: [two, two] },
  { id: 'c4_t1b3', count: 4, rows: [tallRow, three] },
  { id: 'c4_t3b1', count: 4, rows: [three, tallRow] },
  { id: 'c5_t2b3', count: 5, rows: [two, three] },
  { id: 'c5_t3b2', count: 5, rows: [three, two] },
  {
    id: 'c5_l1r4',
    count: 5,
    rows: [row(2, 1)],
    grid: { columns: halfAndTwoColumns, areas: ['a b c', 'a d e'], squares: 'a' },
  },
  { id: 'c6_3x2', count: 6, rows: [three, three] },
  { id: 'c6_2x3', count: 6, rows: [two, two, two] },
  {
    id: 'c6_l2r4',
    count: 6,
    rows: [two],
    grid: { columns: halfAndTwoColumns, areas: ['a c d', 'b e f'], squares: 'cdef' },
  },
  { id: 'c7_t3b4', count: 7, rows: [three, four] },
  { id: 'c7_t4b3', count: 7, rows: [four, three] },
  { id: 'c7_hero6', count: 7, rows: [tallRow, three, three] },
  { id: 'c8_4x2', count: 8, rows: [four, four] },
  { id: 'c8_233', count: 8, rows: [two, three, three] },
  { id: 'c8_332', count: 8, rows: [three, three, two] },
  { id: 'c9_3x3', count: 9, rows: [three, three, three] },
  { id: 'c9_hero44', count: 9, rows: [tallRow, four, four] },
  { id: 'c9_234', count: 9, rows: [two, three, four] },
]

const [singleImageTemplate] = mediaGroupTemplates as [MediaGroupTemplate]

export const MediaGroupTemplate = {
  fromId: (id: string): MediaGroupTemplate | undefined =>
    mediaGroupTemplates.find((known) => known.id === id),

  templatesForCount: (count: number): readonly MediaGroupTemplate[] =>
    mediaGroupTemplates.filter((template) => template.count === count),

  defaultForCount: (count: number): MediaGroupTemplate =>
    MediaGroupTemplate.templatesForCount(count)[0] ?? singleImageTemplate,

  /** Whether a layout shows all images below one another. Each image then keeps its own aspect ratio. */
  isColumnLayout: ({ rows }: MediaGroupTemplate): boolean =>
    rows.length > 1 && rows.every(({ weights }) => weights.length === 1),

  /**
   * Returns the layout that an entry stores for a group of images, or the default one if the number of images has changed. More
   * than nine images are shown in rows of three.
   */
  resolve(id: string, count: number): MediaGroupTemplate {
    const stored = MediaGroupTemplate.fromId(id)
    if (stored?.count === count) return stored
    if (count <= 9) return MediaGroupTemplate.defaultForCount(count)
    return { id: '', count, rows: Array.from({ length: Math.ceil(count / 3) }, () => three) }
  },
}
