/** Something in an answer's text that no markdown can say, such as a gallery of pictures. */
export interface CustomElementPayload {
  readonly type: string
  readonly attributes: Readonly<Record<string, unknown>>
}

/**
 * As it stands in the answer's markdown: an HTML tag whose payload is encoded, so that nothing in it
 * is read as markdown.
 */
export function serializeCustomElementPayloadToMarkdownTag(payload: CustomElementPayload): string {
  return `<custom-element payload="${encodeURIComponent(JSON.stringify(payload))}"></custom-element>`
}

const tag = /^<custom-element payload="([^"]*)">(?:<\/custom-element>)?$/

/** Null when the HTML is no such tag. What the payload may be, its readers decide. */
export function readCustomElementTag(html: string): CustomElementPayload | null {
  const encoded = tag.exec(html.trim())?.[1]
  if (encoded === undefined) return null
  try {
    const payload: unknown = JSON.parse(decodeURIComponent(encoded))
    return isPayload(payload) ? payload : null
  } catch {
    return null
  }
}

// A payload is encoded, so that no "<" stands in it.
const tags = /<custom-element payload="[^"<]*">(?:<\/custom-element>)?/g

/** Puts a text in the place of each such tag in markdown. */
export const replaceCustomElementTags = (
  markdown: string,
  toText: (payload: CustomElementPayload | null) => string
): string =>
  markdown.includes("<custom-element")
    ? markdown.replace(tags, (found) => toText(readCustomElementTag(found)))
    : markdown

function isPayload(value: unknown): value is CustomElementPayload {
  if (typeof value !== "object" || value === null) return false
  const { type, attributes } = value as Partial<Record<keyof CustomElementPayload, unknown>>
  return typeof type === "string" && typeof attributes === "object" && attributes !== null
}
