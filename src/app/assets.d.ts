/**
 * Gives asset imports types, since TypeScript can't resolve such files itself.
 */
declare module '*.module.css' {
  const classes: Readonly<Record<string, string>>
  export default classes
}
/**
 * Without a body, anything imported from here has type `any`.
 */
declare module '*.css'
declare module '*?worker&url' {
  const url: string
  export default url
}
declare module '*.svg' {
  const url: string
  export default url
}
