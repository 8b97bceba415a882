import { useState } from 'react'
import { usePopGuard } from '#app/layers/layer_context.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { editThemeColorProvider } from '#app/theme/theme_being_edited/edited_theme.ts'
import { TabPages } from '#app/widgets/page/tab_pages.tsx'
import type { ThemeColor } from '#common/records/themes/theme_colours_font_and_background.ts'
import { SettingsCustomThemePreviewPage } from './settings_custom_theme_preview_page.tsx'
import styles from './theme_form.module.css'
import { ThemeForm } from './theme_form.tsx'

/** Page to create or edit a theme. The user swipes between the form and a preview. */
export function SettingsAddThemePage({ theme }: { readonly theme: ThemeColor | undefined }) {
  const edit = useNotifier(editThemeColorProvider)
  useState(() => theme && edit.init(theme))
  const [page, setPage] = useState(0)
  // The Back key or an edge swipe first returns from the preview to the form, and only then closes the page.
  usePopGuard(() => {
    setPage(0)
    return page === 0
  })
  return (
    <div className={styles.sides}>
      <TabPages
        pages={[
          <ThemeForm key="form" isVisible={page === 0} onPick={(isPicking) => setPage(isPicking ? 1 : 0)} />,
          <Preview key="preview" />,
        ]}
        selected={page}
        onSelect={setPage}
      />
    </div>
  )
}

const Preview = () => <SettingsCustomThemePreviewPage theme={useWatch(editThemeColorProvider)} />
