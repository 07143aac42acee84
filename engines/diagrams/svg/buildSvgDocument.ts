import { escapeXml } from "./escapeXml.ts"
import { formatNumber } from "./formatNumber.ts"
import { rootStyle } from "./rootStyle.ts"

export interface SvgContent {
  /** The kind of diagram, which its style may depend on. */
  readonly kind: string
  readonly body: string
  readonly width: number
  readonly height: number
  /** What a screen reader says first. */
  readonly title?: string | undefined
  readonly description?: string | undefined
}

/** A document that stands alone, and takes its colours from the page where it is drawn. */
export function buildSvgDocument(content: SvgContent): string {
  const { kind, body, title, description } = content
  const width = formatNumber(content.width)
  const height = formatNumber(content.height)
  return (
    `<svg xmlns="http://www.w3.org/2000/svg" class="tavrin tavrin-${kind}" role="img"` +
    ` aria-roledescription="${kind}" width="${width}" height="${height}"` +
    ` viewBox="0 0 ${width} ${height}" style="${rootStyle}">` +
    (title ? `<title>${escapeXml(title)}</title>` : "") +
    (description ? `<desc>${escapeXml(description)}</desc>` : "") +
    `${body}</svg>`
  )
}
