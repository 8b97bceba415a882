/*
 * Checks that the table of group layouts is consistent and that image styles survive being stored
 * as CSS text. The layout tests go from the table itself to the lookup by id and count. The style
 * tests first read single texts, then write and read back generated styles.
 */
import fc from 'fast-check'
import { expect, test } from 'vitest'
import { boxFits, ImageEmbedHelper, type QuillImageStyle } from './image_embed_helper.ts'
import { MediaGroupTemplate, mediaGroupTemplates } from './media_group_template.ts'

const { parseImageStyle, replaceImageStyle } = ImageEmbedHelper

test('has a cell for each picture of a template, and a default template for each count', () => {
  for (const { id, count, rows, grid } of mediaGroupTemplates) {
    // An image that spans rows repeats its letter, so distinct letters are counted: 'a b' and 'a
    // c' give three cells.
    const cells = grid
      ? new Set(grid.areas.join(' ').split(' ')).size
      : rows.flatMap(({ weights }) => weights).length
    expect([id, cells]).toEqual([id, count])
  }
  // No layout has 0 or 10 images, so both ends of the list fall back to the single-image layout.
  const defaultIds = [0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10].map(
    (count) => MediaGroupTemplate.defaultForCount(count).id,
  )
  expect(defaultIds.join(' ')).toBe(
    'c1_full c1_full c2_row c3_l1r2 c4_grid c5_t2b3 c6_3x2 c7_t3b4 c8_4x2 c9_3x3 c1_full',
  )
})

test('shows all pictures of a group whose template has another count', () => {
  const idFor = (id: string, count: number) => MediaGroupTemplate.resolve(id, count).id
  expect([idFor('c4_t1b3', 4), idFor('c4_grid', 3), idFor('C1_FULL', 1)]).toEqual([
    'c4_t1b3',
    'c3_l1r2',
    'c1_full',
  ])
  // Above nine images the rows are made on demand: 12 images give four rows of three.
  const { rows } = MediaGroupTemplate.resolve('c1_full', 12)
  expect(rows.flatMap(({ weights }) => weights)).toHaveLength(12)
})

// Two spaces in "left  top" split into three parts, so the position is ignored. For a repeated
// property the last value wins, and 200% is limited to 1.
test.each([
  ['', {}],
  ['object-position: 25% 100%', { alignment: { x: -0.5, y: 1 } }],
  ['object-position: left  top', {}],
  ['object-position: right bottom; border: NONE', { alignment: { x: 1, y: 1 } }],
  ['aspect-ratio: 16/9; border: 1px solid', { showBorder: true }],
  ['nonsense; object-fit: cover; object-fit: fill; aspect-ratio: 1.5', { fit: 'fill', ratio: 1.5 }],
  ['object-position: x% 200%; object-fit: constructor', { alignment: { x: 0, y: 1 } }],
])('reads the valid parts of the style "%s"', (text, wanted) => {
  const plain = { fit: 'contain', ratio: -1, alignment: { x: 0, y: 0 }, showBorder: false }
  expect(parseImageStyle(text)).toEqual({ ...plain, ...wanted })
})

test('writes a style in the stored format, and reads the same style back', () => {
  const style = { fit: 'contain', ratio: 1.5, alignment: { x: 1, y: 1 }, showBorder: true } as const
  // A replaced property keeps its place, so `width` stays before `foo`, while new ones are added
  // at the end.
  expect(replaceImageStyle('width: 50%; foo: bar', style)).toBe(
    'width: 100%; foo: bar; object-fit: contain; aspect-ratio: 1.5; object-position: 100% 100%; border: 1px solid #ccc; ',
  )
  const styles = fc.record<QuillImageStyle>({
    fit: fc.constantFrom(...boxFits),
    ratio: fc.constantFrom(-1, 1, 2, 0.75, 4 / 3),
    alignment: fc.record({ x: fc.constantFrom(-1, -0.5, 0, 1), y: fc.constantFrom(-1, 0.5, 1) }),
    showBorder: fc.boolean(),
  })
  fc.assert(
    fc.property(styles, styles, (before, after) => {
      // Writing over an earlier style shows that a border or ratio which the second style lacks is
      // removed.
      expect(parseImageStyle(replaceImageStyle(replaceImageStyle('', before), after))).toEqual(after)
    }),
    { seed: 7 },
  )
})
