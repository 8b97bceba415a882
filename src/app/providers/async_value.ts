/**
 * State of a value that is loaded asynchronously. While it is loaded again, and if that fails, the previous value stays
 * available.
 */
export type AsyncValue<T> =
  | { readonly status: 'loading'; readonly value?: T; readonly error?: undefined }
  | { readonly status: 'value'; readonly value: T; readonly error?: undefined }
  | { readonly status: 'error'; readonly value?: T; readonly error: unknown }

export const AsyncValue = {
  loading: <T>(before?: T): AsyncValue<T> => ({ status: 'loading', value: before }),
  value: <T>(value: T): AsyncValue<T> => ({ status: 'value', value }),
  error: <T>(error: unknown, before?: T): AsyncValue<T> => ({ status: 'error', error, value: before }),
}
