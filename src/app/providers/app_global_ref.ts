import type { ProviderContainer } from './provider_container.ts'

let container: ProviderContainer | undefined

/** The app's provider container, for code outside of components. `DiaryRoot` sets it before the first render. */
export const AppGlobalRef = {
  init(ref: ProviderContainer): void {
    container = ref
  },

  get ref(): ProviderContainer {
    if (!container) throw new Error('AppGlobalRef is read before the main page has set it')
    return container
  },
}
