import type { Link, MarkdownNode, MarkdownTransform, Text } from "#engines/markdown/index.ts"
import { serializePhrasingContentToText } from "../../../parts/markdown/index.ts"
import { getCitationKeyFromUri, isSummaryCitationDestination } from "./citationAddress.ts"

/** Drawn by the "summaryCitation" entry of the components map. */
export interface SummaryCitationNode extends MarkdownNode {
  readonly type: "summaryCitation"
  readonly uri: string
  readonly citationKey: number
}

/** Links to passages of the transcript become citations. One that names no passage stays as its label. */
export const summaryCitationLinkTransform: MarkdownTransform = {
  parentTypes: ["paragraph", "heading", "tableCell", "strong", "emphasis", "delete"],
  childTypes: ["link"],
  transformChild(child) {
    const { url, children } = child as Link
    if (!isSummaryCitationDestination(url)) return null
    const citationKey = getCitationKeyFromUri(url)
    if (citationKey !== null) {
      return {
        type: "summaryCitation",
        uri: url,
        citationKey,
        children
      } satisfies SummaryCitationNode
    }
    const value = children.map(serializePhrasingContentToText).join("")
    return { type: "text", value } satisfies Text
  }
}
