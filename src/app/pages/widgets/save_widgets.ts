import { ToastHelper } from '#app/layers/toast_helper.ts'
import { S } from '#common/texts/s.ts'

/** The widgets hear of it from the core. */
export async function saveWidgets(config: { save(): Promise<boolean> }): Promise<void> {
  if (await config.save()) ToastHelper.showToast(S.saveSuccess)
}
