import { useState } from 'react'

type Validate = (text: string) => string | undefined

/** State of an account form whose fields start empty. Only the first invalid field shows its error, until the user edits it. */
export function useValidatedFields<Name extends string>(rules: Readonly<Record<Name, Validate>>) {
  const names = Object.keys(rules) as Name[]
  const [texts, setTexts] = useState(
    () => Object.fromEntries(names.map((name) => [name, ''])) as Record<Name, string>,
  )
  const [invalid, setInvalid] = useState<{ readonly name: Name; readonly error: string }>()
  return {
    /** Texts of all form fields, without spaces at the start and end. */
    texts: Object.fromEntries(names.map((name) => [name, texts[name].trim()])) as Readonly<
      Record<Name, string>
    >,

    /** Whether the given form fields are valid. Shows the error of the first invalid one. */
    check(...required: readonly Name[]): boolean {
      for (const name of required) {
        const error = rules[name](texts[name])
        if (error === undefined) continue
        setInvalid({ name, error })
        return false
      }
      setInvalid(undefined)
      return true
    },

    field: (name: Name) => ({
      value: texts[name],
      error: invalid?.name === name ? invalid.error : undefined,
      onChange(text: string) {
        setTexts((before) => ({ ...before, [name]: text }))
        if (invalid?.name === name) setInvalid(undefined)
      },
    }),
  }
}
