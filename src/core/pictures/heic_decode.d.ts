/** Types for the package `heic-decode`, which has none of its own. */
declare module 'heic-decode' {
  interface Pixels {
    readonly width: number
    readonly height: number
    readonly data: Uint8ClampedArray
  }
  interface Picture {
    readonly width: number
    readonly height: number
    decode(): Promise<Pixels>
  }
  function decode(input: { readonly buffer: Uint8Array }): Promise<Pixels>
  namespace decode {
    function all(input: { readonly buffer: Uint8Array }): Promise<readonly Picture[] & { dispose(): void }>
  }
  export default decode
}
