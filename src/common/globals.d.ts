/** What browsers and Node.js both have, and the language itself doesn't. */
declare class URL {
  constructor(address: string, base?: string)
  static canParse(address: string, base?: string): boolean
  readonly href: string
  readonly protocol: string
  readonly hostname: string
}

declare function setTimeout(work: () => void, milliseconds: number): unknown
