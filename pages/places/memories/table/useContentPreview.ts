import { useTranslations } from "../../../base/i18n/index.ts"

const MAX_PREVIEW_LENGTH = 50
const ellipsis = "..."

const graphemes = new Intl.Segmenter()

export interface ContentPreview {
  /** All of a memory, as a sentence begins. */
  readonly content: string
  /** Short enough to name it in a label. */
  readonly preview: string
}

export function useContentPreview(content: string): ContentPreview {
  const t = useTranslations("Memories")
  return previewContent(content) ?? { content: t("no_content"), preview: ellipsis }
}

/** Null when there is no content. */
export function previewContent(content: string): ContentPreview | null {
  const trimmed = content.trim()
  const [first] = trimmed
  if (first === undefined) return null
  return {
    content: first.toUpperCase() + trimmed.slice(first.length),
    preview: trimmed.length > MAX_PREVIEW_LENGTH ? shorten(trimmed) : trimmed
  }
}

/** Whole characters only: half an emoji would be another one, or none. */
function shorten(text: string): string {
  const cut = graphemes.segment(text).containing(MAX_PREVIEW_LENGTH - ellipsis.length)
  return text.slice(0, cut!.index) + ellipsis
}
