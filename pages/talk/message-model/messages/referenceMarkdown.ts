import { serializeCustomElementPayloadToMarkdownTag } from "#shared/records/chat/index.ts"

/** A source that a tool has named. */
export interface ToolReference {
  readonly title: string
  readonly url: string
  readonly description?: string | undefined
  readonly favicon?: string | undefined
}

/** Nothing but what the sources show: a tool's record may hold more. */
export function serializeToolReferencesCustomElement(references: readonly ToolReference[]): string {
  return serializeCustomElementPayloadToMarkdownTag({
    type: "tool-references",
    attributes: {
      references: references.map(({ description, favicon, title, url }) => ({
        description,
        favicon,
        title,
        url
      }))
    }
  })
}

export function serializeFileReferenceMarkdownLink(label: string, url: string): string {
  const escapedLabel = label.replace(/[\\[\]]/g, String.raw`\$&`)
  // eslint-disable-next-line no-control-regex
  const escapedUrl = url.replace(/[\u0000-\u0020<>\\]/g, encodeURIComponent)
  return `[${escapedLabel}](<${escapedUrl}>)`
}
