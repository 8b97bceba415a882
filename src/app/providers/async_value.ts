/** Where an asynchronous holder stands. A reload, also one that fails, leaves the value before it in sight. */
export type AsyncValue<T> =
  | { readonly status: 'loading'; readonly value?: T; readonly error?: undefined }
  | { readonly status: 'value'; readonly value: T; readonly error?: undefined }
  | { readonly status: 'error'; readonly value?: T; readonly error: unknown }

export const AsyncValue = {
  loading: <T>(before?: T): AsyncValue<T> => ({ status: 'loading', value: before }),
  value: <T>(value: T): AsyncValue<T> => ({ status: 'value', value }),
  error: <T>(error: unknown, before?: T): AsyncValue<T> => ({ status: 'error', error, value: before }),
}
