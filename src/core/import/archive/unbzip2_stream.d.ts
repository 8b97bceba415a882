/** Types for the package `unbzip2-stream`, which has none of its own. */
declare module 'unbzip2-stream' {
  export default function unbzip2(): NodeJS.ReadWriteStream
}
