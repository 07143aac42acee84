/**
 * Turns HTML into plain text with patterns: tags become line breaks or vanish, then entities are
 * decoded, then white space is tidied. Tags have to go before the decoding, or an escaped
 * `&lt;b&gt;` would become a tag and be lost. Named entities need a `document`.
 */
const BLOCK_LEVEL_TAG_PATTERN =
  /<\/?(?:address|article|aside|blockquote|dd|div|dl|dt|fieldset|figure|footer|form|h[1-6]|header|hr|li|main|nav|ol|p|pre|section|table|tr|ul)\b[^>]*>/gi
const LINE_BREAK_TAG_PATTERN = /<br\b[^>]*>/gi
const REMAINING_TAG_PATTERN = /<\/?[a-z!][^>]*>/gi
const TRAILING_SPACES_PATTERN = /[ \t]+\n/g
const COLLAPSIBLE_BLANK_LINES_PATTERN = /\n{3,}/g

export function htmlToPlainText(html: string | null | undefined): string {
  if (!html) return ""
  const text = html
    .replace(BLOCK_LEVEL_TAG_PATTERN, "\n")
    .replace(LINE_BREAK_TAG_PATTERN, "\n")
    .replace(REMAINING_TAG_PATTERN, "")
  // Spaces before a break go first, as they would split a run of breaks: "\n \n\n" becomes three
  // breaks, and then two.
  return decodeEntities(text)
    .replace(TRAILING_SPACES_PATTERN, "\n")
    .replace(COLLAPSIBLE_BLANK_LINES_PATTERN, "\n\n")
    .trim()
}

/** Each entity once: what it gives is never read again. */
function decodeEntities(text: string): string {
  return text.replace(/&(#?)\w+;/g, (entity, numeric) =>
    numeric ? decodeNumericEntities(entity) : decodeNamedEntity(entity)
  )
}

/** The browser knows all of them. The text of this element is never read as markup. */
function decodeNamedEntity(entity: string): string {
  const reader = document.createElement("textarea")
  reader.innerHTML = entity
  return reader.value
}

export function decodeNumericEntities(value: string): string {
  return value.replace(
    /&#(?:(\d+)|x([\da-f]+));/gi,
    (entity, decimal: string | undefined, hex: string | undefined) => {
      const codePoint = decimal === undefined ? Number.parseInt(hex ?? "", 16) : Number(decimal)
      // `String.fromCodePoint` throws above 0x10ffff, and a surrogate alone is no character; such
      // entities stay as written, and so does zero.
      const isCharacter =
        codePoint > 0 && codePoint <= 0x10ffff && !(codePoint >= 0xd800 && codePoint <= 0xdfff)
      return isCharacter ? String.fromCodePoint(codePoint) : entity
    }
  )
}
