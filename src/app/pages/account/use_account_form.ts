import { useState } from 'react'

type Complaint = (text: string) => string | undefined

/** The fields of a form, which all begin empty. Only the first that is wrong says so, and stops when it is changed. */
export function useAccountForm<Name extends string>(rules: Readonly<Record<Name, Complaint>>) {
  const names = Object.keys(rules) as Name[]
  const [texts, setTexts] = useState(
    () => Object.fromEntries(names.map((name) => [name, ''])) as Record<Name, string>,
  )
  const [wrong, setWrong] = useState<{ readonly name: Name; readonly complaint: string }>()
  return {
    /** Without the blanks around them. */
    texts: Object.fromEntries(names.map((name) => [name, texts[name].trim()])) as Readonly<
      Record<Name, string>
    >,

    /** Whether these fields can be sent. */
    check(...wanted: readonly Name[]): boolean {
      for (const name of wanted) {
        const complaint = rules[name](texts[name])
        if (complaint === undefined) continue
        setWrong({ name, complaint })
        return false
      }
      setWrong(undefined)
      return true
    },

    field: (name: Name) => ({
      value: texts[name],
      complaint: wrong?.name === name ? wrong.complaint : undefined,
      onChange(text: string) {
        setTexts((before) => ({ ...before, [name]: text }))
        if (wrong?.name === name) setWrong(undefined)
      },
    }),
  }
}
