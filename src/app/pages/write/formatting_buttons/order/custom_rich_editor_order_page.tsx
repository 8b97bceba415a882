/*
 * Lists the text formatting buttons in their stored order and lets the user move them. The ids
 * come from the order provider, icons and names from the editor's own button definitions. A move
 * goes back to that provider, and its new order is then rendered.
 */
import { richTextButtons } from '#app/editor/tools/rich_text_buttons.ts'
import { ReorderableButtons } from '#app/pages/write/toolbar_layout/reorderable_buttons.tsx'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { richEditorOrdersProvider } from '#app/state/toolbar/format_button_order.ts'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { PageScaffold } from '#app/widgets/page/page_scaffold.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { S } from '#common/texts/s.ts'

/** Page on which the user changes the order of the text formatting buttons. */
export function CustomRichEditorOrderPage() {
  const orders = useNotifier(richEditorOrdersProvider)
  const ids = useWatch(richEditorOrdersProvider)
  return (
    <PageScaffold appBar={<VomoAppBar title={S.buttonOrder} />}>
      <AppSection>
        <ReorderableButtons
          rows={ids.flatMap((id) => {
            // One id can stand for several buttons. The first one lends its icon to the row.
            const [button] = richTextButtons(id)
            // Alignment gets a name for the whole group, as the label of its first button would
            // name a single direction.
            const label = id === 'alignment' ? S.editorAlignment : button?.label()
            // flatMap drops an empty array, so an id without a button or label gets no row.
            return button && label ? { id, icon: button.icon, label } : []
          })}
          onMove={(from, to) => orders.reorderRichEditor(ids, [from, to])}
        />
      </AppSection>
      <AppSafeBottomSpace />
    </PageScaffold>
  )
}
