import { validBodyOrPlainText } from '#common/body/valid_body_or_plain_text.ts'
import { isWebLink } from '#common/files/is_web_link.ts'
import { ThemeColor } from '#common/records/themes/theme_colours_font_and_background.ts'
import { EncryptHelper } from './base64_text.ts'
import { TemplateInfo } from './template_info.ts'

/** Converts themes and templates to links that users can send to others, and back. */
export const SchemaHelper = {
  /** Returns the link for a theme. It leaves out the home page's background if its image is a file on this device. */
  toThemeSchema(theme: ThemeColor): string {
    const isShared = isWebLink(theme.homeBg?.backgroundImage ?? '')
    return linkOf('theme', ThemeColor.toJsonText(isShared ? theme : { ...theme, homeBg: null }))
  },

  fromThemeSchema: (link: string): ThemeColor | null => parseLink('theme', link, ThemeColor.fromString),

  toTemplateSchema: (template: TemplateInfo): string => linkOf('template', TemplateInfo.toJsonText(template)),

  fromTemplateSchema: (link: string): TemplateInfo | null =>
    parseLink('template', link, (json) => {
      const { name, content } = TemplateInfo.fromString(json)
      return { name, content: validBodyOrPlainText(content) }
    }),
}

function linkOf(kind: string, json: string): string {
  return `calvorindiary://${kind}?${EncryptHelper.encodeBase64(json)}`
}

/**
 * Reads a theme or template from a link. Returns null if the link can't be read: links come from anywhere, so anything can be
 * wrong in them.
 */
function parseLink<Value>(kind: string, link: string, fromString: (json: string) => Value): Value | null {
  // Removes spaces and line breaks. Mail programs break long links into lines, and a link that was copied from a chat may have
  // a space at its end.
  const fullLink = link.replace(/\s/g, '')
  const [, host, query] = /^calvorindiary:\/\/([^/?#]*)(?:\/[^?#]*)?\?([^#]*)/i.exec(fullLink) ?? []
  if (host?.toLowerCase() !== kind || query === undefined) return null
  try {
    return fromString(EncryptHelper.decodeBase64(query))
  } catch {
    return null
  }
}
