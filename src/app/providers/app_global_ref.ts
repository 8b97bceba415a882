import type { ProviderContainer } from './provider_container.ts'

let container: ProviderContainer | undefined

/** The diary's container for code outside the views. The main page sets it when it begins. */
export const AppGlobalRef = {
  init(ref: ProviderContainer): void {
    container = ref
  },

  get ref(): ProviderContainer {
    if (!container) throw new Error('AppGlobalRef is read before the main page has set it')
    return container
  },
}
