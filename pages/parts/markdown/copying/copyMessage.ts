/*
 * Makes the two clipboard forms of a message: markdown from its stored chunks, and HTML from the
 * element on the page. The HTML side works on a copy, so the page stays as it is, and returns only
 * what is marked as an answer.
 */
import type { RefObject } from "react"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import {
  AFP_SPECIAL_URI,
  getTextContent,
  withoutThoughts,
  type ChatMessage
} from "#shared/records/chat/index.ts"
import { formatRichTableHTMLElementsForCopy } from "../tables/formatRichTableHTMLElementsForCopy.ts"
import { insertDiagramPictures, type DiagramPicture } from "./diagramPictures.ts"
import { getTextMessagePartQuerySelector } from "./messageMarks.ts"
import { excludeNonCopyableElements, removeCardButtons } from "./nonCopyable.ts"
import { replaceCustomEmojiElements } from "./replaceCustomEmojiElements.ts"
import { replaceUnpasteable } from "./replaceUnpasteable.ts"
import { writeOutCards } from "./writeOutCards.ts"

export interface CopiedMessage {
  readonly message: Pick<ChatMessage, "content" | "contentChunks">
  /** The chat's documents. */
  readonly canvas?: readonly CanvasRecord[] | undefined
  /** The element that shows the message. */
  readonly shown?: Element | null
}

/** A whole message as markdown, without what the model thought on its way. */
export function createTextPlainClipboardItem({
  message,
  canvas,
  shown = null
}: CopiedMessage): string {
  const { content, contentChunks } = message
  // With no chunks, missing or empty, the plain content is the message, and null becomes an empty
  // text.
  if (!contentChunks?.length) return content ?? ""
  const said = getTextContent({ contentChunks: withoutThoughts(contentChunks), canvas })
  return writeOutCards(keepOnlyWordsOfAFPLinks(said), shown)
}

/**
 * Labels may hold escaped brackets, and destinations one level of parentheses, as in [a](b(c)d).
 */
const MARKDOWN_LINK_PATTERN = /\[((?:[^[\]\\]|\\.)*)\]\(([^()]*(?:\([^()]*\)[^()]*)*)\)/g

/** Articles of the news agency open only in the app. */
export function keepOnlyWordsOfAFPLinks(markdown: string): string {
  if (!markdown.includes(AFP_SPECIAL_URI.prefix)) return markdown
  return markdown.replace(MARKDOWN_LINK_PATTERN, (link, label: string, destination: string) => {
    const address = destination.trim().replace(/^<(.*)>$/, "$1")
    return address.startsWith(AFP_SPECIAL_URI.prefix) ? label || "AFP" : link
  })
}

/** The same as HTML, taken from the element that shows the message. */
export function createTextHtmlClipboardItem(
  containerRef: RefObject<Element | null>,
  diagrams: readonly DiagramPicture[] = []
): string | null {
  if (!containerRef.current) return null
  const copy = excludeNonCopyableElements(containerRef.current)
  for (const link of copy.querySelectorAll(`a[href^="${AFP_SPECIAL_URI.prefix}"]`)) {
    link.replaceWith(link.textContent)
  }
  // Pictures meet their diagrams by position, so the non-copyable parts must be gone by now: no
  // pictures were drawn of diagrams in them.
  insertDiagramPictures(copy, diagrams)
  removeCardButtons(copy)
  replaceCustomEmojiElements(copy)
  replaceUnpasteable(copy)
  // Looks only below the copied root: a mark on the root itself doesn't count.
  const answers = copy.querySelectorAll(getTextMessagePartQuerySelector("answer"))
  return Array.from(answers, (answer) =>
    formatRichTableHTMLElementsForCopy(answer).innerHTML.trim()
  ).join("\n")
}
