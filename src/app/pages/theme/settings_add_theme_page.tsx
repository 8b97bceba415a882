import { useState } from 'react'
import { usePopGuard } from '#app/layers/layer_context.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { editThemeColorProvider } from '#app/theme/edit_theme_color.ts'
import { TabPages } from '#app/widgets/page/tab_pages.tsx'
import type { ThemeColor } from '#common/records/themes/theme_color.ts'
import { SettingsCustomThemePreviewPage } from './settings_custom_theme_preview_page.tsx'
import styles from './theme_form.module.css'
import { ThemeForm } from './theme_form.tsx'

/** Where somebody makes a theme, or changes one that there is. Beside the form stands what comes of it. */
export function SettingsAddThemePage({ theme }: { readonly theme: ThemeColor | undefined }) {
  const edit = useNotifier(editThemeColorProvider)
  useState(() => theme && edit.init(theme))
  const [side, turnTo] = useState(0)
  // Back leads from the preview to the form, also by a finger that begins at the edge.
  usePopGuard(() => {
    turnTo(0)
    return side === 0
  })
  return (
    <div className={styles.sides}>
      <TabPages
        pages={[
          <ThemeForm key="form" isInSight={side === 0} onPick={(isPicking) => turnTo(isPicking ? 1 : 0)} />,
          <Preview key="preview" />,
        ]}
        selected={side}
        onSelect={turnTo}
      />
    </div>
  )
}

const Preview = () => <SettingsCustomThemePreviewPage theme={useWatch(editThemeColorProvider)} />
