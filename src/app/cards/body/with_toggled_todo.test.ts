import { expect, test } from 'vitest'
import { bodyLines } from './body_lines.ts'
import { withToggledTodo } from './with_toggled_todo.ts'

test('checking a to-do item only changes its own line', () => {
  const before =
    '[{"insert":"Bread"},{"insert":"\\n\\n","attributes":{"list":"unchecked","later":1.0}},' +
    '{"insert":{"divider":"---"}},{"insert":"\\nTulips","attributes":{"size":22.0}},' +
    '{"insert":"\\n","attributes":{"list":"checked"}}]'
  const [bread, empty, , tulips] = bodyLines(before)
  if (!bread || !empty || !tulips) throw new Error('lines are missing')

  expect(withToggledTodo(before, bread)).toBe(
    before.replace(
      '{"insert":"\\n\\n","attributes":{"list":"unchecked","later":1.0}}',
      '{"insert":"\\n","attributes":{"list":"checked","later":1.0}},' +
        '{"insert":"\\n","attributes":{"list":"unchecked","later":1.0}}',
    ),
  )
  expect(withToggledTodo(before, tulips)).toBe(before.replace('{"list":"checked"}', '{"list":"unchecked"}'))
  const ticked = withToggledTodo(before, empty)
  expect(withToggledTodo(ticked, bodyLines(ticked)[1] ?? empty)).toBe(before)
})
