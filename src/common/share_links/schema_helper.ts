import { toValidBody } from '#common/body/to_valid_body.ts'
import { isWebLink } from '#common/files/is_web_link.ts'
import { ThemeColor } from '#common/records/themes/theme_color.ts'
import { EncryptHelper } from './encrypt_helper.ts'
import { TemplateInfo } from './template_info.ts'

/** Themes and templates as links of one line, to be sent to somebody else. */
export const SchemaHelper = {
  /** A picture that lies on this device stays here. */
  toThemeSchema(theme: ThemeColor): string {
    const isShared = isWebLink(theme.homeBg?.backgroundImage ?? '')
    return linkOf('theme', ThemeColor.toJsonText(isShared ? theme : { ...theme, homeBg: null }))
  },

  fromThemeSchema: (link: string): ThemeColor | null => read('theme', link, ThemeColor.fromString),

  toTemplateSchema: (template: TemplateInfo): string => linkOf('template', TemplateInfo.toJsonText(template)),

  fromTemplateSchema: (link: string): TemplateInfo | null =>
    read('template', link, (json) => {
      const { name, content } = TemplateInfo.fromString(json)
      return { name, content: toValidBody(content) }
    }),
}

function linkOf(kind: string, json: string): string {
  return `calvorindiary://${kind}?${EncryptHelper.encodeBase64(json)}`
}

/** Links come from anywhere, so nothing in them is sure. */
function read<Value>(kind: string, link: string, fromString: (json: string) => Value): Value | null {
  // A mail breaks a long link into lines, and who copies it out of a chat takes a blank along.
  const whole = link.replace(/\s/g, '')
  const [, host, query] = /^calvorindiary:\/\/([^/?#]*)(?:\/[^?#]*)?\?([^#]*)/i.exec(whole) ?? []
  if (host?.toLowerCase() !== kind || query === undefined) return null
  try {
    return fromString(EncryptHelper.decodeBase64(query))
  } catch {
    return null
  }
}
