/** Vite imports a file as text if its name is followed by `?raw`. */
declare module '*?raw' {
  const text: string
  export default text
}
