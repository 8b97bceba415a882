import { ToastHelper } from '#app/layers/toast_helper.ts'
import { S } from '#common/texts/s.ts'

/** Saves the settings of the home screen widgets in the core, which then updates the widgets. */
export async function saveWidgetSettings(config: { save(): Promise<boolean> }): Promise<void> {
  if (await config.save()) ToastHelper.showToast(S.saveSuccess)
}
