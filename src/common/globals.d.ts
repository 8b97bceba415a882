/** Types of functions and classes that both browsers and Node.js have, but which aren't part of the language JavaScript. */
declare class URL {
  constructor(address: string, base?: string)
  static canParse(address: string, base?: string): boolean
  readonly href: string
  readonly protocol: string
  readonly hostname: string
}

declare function setTimeout(work: () => void, milliseconds: number): unknown
