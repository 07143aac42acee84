/*
 * Shows the quoted text above which a message stands as its answer, cut to three lines. The quote
 * arrives untyped, so it is first narrowed to a string, and without one nothing is rendered.
 */
import { cn } from "../../../base/design-system/index.ts"

export interface MessageQuotedContentProps {
  /** As the service keeps it: a text, or a record with one. */
  readonly quotedContent: unknown
  readonly className?: string | undefined
}

/** What a message answers. */
export function MessageQuotedContent({ quotedContent, className }: MessageQuotedContentProps) {
  const text = readQuote(quotedContent)
  // Covers both an unreadable quote and one of blanks only, which trimming has made empty.
  if (!text) return null
  return (
    <blockquote className={cn("border-s border-darker ps-3 text-ui-sm text-muted", className)}>
      <span dir="auto" className="line-clamp-3 wrap-anywhere whitespace-pre-wrap">
        {text}
      </span>
    </blockquote>
  )
}

/**
 * Follows "content" inwards until it meets a string: { content: { content: " Hi " } } gives "Hi".
 * Numbers, null and objects without that key give undefined.
 */
function readQuote(quotedContent: unknown): string | undefined {
  if (typeof quotedContent === "string") return quotedContent.trim()
  if (typeof quotedContent !== "object" || quotedContent === null) return undefined
  return "content" in quotedContent ? readQuote(quotedContent.content) : undefined
}
