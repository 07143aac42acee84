import type { ReactNode } from "react"
import { CustomEmojiText, renderHighlightParts } from "../../../parts/markdown/index.ts"
import { splitMessageSearchPreview } from "./searchHighlights.ts"

/** What was found looks the same in titles and messages. */
const WithMarks = ({ children }: { readonly children: ReactNode }) => (
  <span className="[&_b]:rounded-[2px] [&_b]:bg-(--bg-marker) [&_b]:font-normal">{children}</span>
)

export interface HighlightedSearchResultTitleProps {
  readonly search: string
  readonly title: string
}

/** A title with its emojis, and with what was searched for marked in it. */
export const HighlightedSearchResultTitle = ({
  search,
  title
}: HighlightedSearchResultTitleProps) => (
  <WithMarks>
    <CustomEmojiText text={title} highlightQuery={search} size="compact" />
  </WithMarks>
)

/** A row shows no more of it. */
const maxPreviewLength = 1000

/** A piece of a message, with what was found in it. */
export const MessagePreview = ({ preview }: { readonly preview: string }) => (
  <WithMarks>
    {renderHighlightParts(splitMessageSearchPreview(preview.slice(0, maxPreviewLength)), "preview")}
  </WithMarks>
)
