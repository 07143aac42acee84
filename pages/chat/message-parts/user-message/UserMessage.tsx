/*
 * Draws what the user sent: the time, a quote, the text with its chips, and the files. The text
 * comes from the chunks or, where there are none, from the plain `content`, and `isOnlyEmojis`
 * makes the same choice, so that the size of the emojis fits the text that is drawn.
 */
import type { ChatMessage, ChunkOf, ContentChunk } from "#shared/chat/index.ts"
import { findCustomEmojiShortcodes } from "#shared/custom-emoji/index.ts"
import { useFormatter } from "../../../i18n/index.ts"
import { CustomEmojiSizeContext, CustomEmojiText } from "../../../markdown/index.ts"
import { FileChips } from "../parts/FileChips.tsx"
import { MessageQuotedContent } from "./MessageQuotedContent.tsx"
import { UserMessageExpandableContent } from "./UserMessageExpandableContent.tsx"

export function UserMessage({ message }: { readonly message: ChatMessage }) {
  // An empty list of chunks counts as none and falls back to `content`; if that is empty as well,
  // the bubble has no text.
  const { content, contentChunks, files, quotedContent } = message
  return (
    <>
      <SentAt date={message.createdAt} />
      <div className="-mx-hang rounded-card-md bg-muted px-hang pt-3.25 pb-3.5 text-read-sm">
        <MessageQuotedContent quotedContent={quotedContent} className="mb-2" />
        <UserMessageExpandableContent>
          <CustomEmojiSizeContext value={isOnlyEmojis(message) ? "jumbo" : undefined}>
            <div dir="auto" className="wrap-anywhere whitespace-pre-wrap">
              {contentChunks?.length
                ? contentChunks.map(toInline)
                : content && <CustomEmojiText text={content} />}
            </div>
          </CustomEmojiSizeContext>
        </UserMessageExpandableContent>
        <FileChips files={files} className="mt-2" />
      </div>
    </>
  )
}

/** Stands in the margin where the page is wide enough. */
function SentAt({ date }: { readonly date: Date }) {
  // Placed outside the bubble, 40px before its start, so it stays hidden until the container named
  // `page` is 900px wide. The title gives the full date, since the margin shows only the time.
  const format = useFormatter()
  return (
    <time
      dateTime={date.toISOString()}
      title={format.dateTime(date, { dateStyle: "full", timeStyle: "short" })}
      className="absolute end-[calc(100%+40px)] top-4.25 hidden text-ui-xs whitespace-nowrap text-subtle select-none @min-[900px]/page:block"
    >
      {format.dateTime(date, { timeStyle: "short" })}
    </time>
  )
}

/**
 * Only text and chips are drawn, and other chunks give nothing. The index can serve as the key
 * because the list is drawn in the order in which it was sent.
 */
function toInline(chunk: ContentChunk, index: number) {
  if (chunk.type === "text") return <CustomEmojiText key={index} text={chunk.text} />
  return chunk.type === "inline_tag" ? <InlineTag key={index} tag={chunk} /> : null
}

/**
 * Decides whether the emojis are drawn large. A chunk that is not text counts as the word "chip",
 * so a message with a skill in it does not pass as emojis only.
 */
function isOnlyEmojis({ content, contentChunks }: ChatMessage): boolean {
  const text = contentChunks?.length
    ? contentChunks.map((chunk) => (chunk.type === "text" ? chunk.text : "chip")).join("")
    : (content ?? "")
  // Compares the length of all shortcodes found with that of the text without its white space. Two
  // shortcodes of 5 characters with a space between them give 10 and 10, which is true; with "ok"
  // after them it is 10 against 12. The test for more than 0 keeps an empty message out.
  const length = findCustomEmojiShortcodes(text).reduce((sum, { value }) => sum + value.length, 0)
  return length > 0 && length === text.replace(/\s/g, "").length
}

/** A chip of the composer, such as a skill. */
function InlineTag({ tag }: { readonly tag: ChunkOf<"inline_tag"> }) {
  return (
    <span
      title={tag.description}
      className="rounded-xs bg-state-brand box-decoration-clone px-1 py-px text-brand"
    >
      {tag.emoji && <CustomEmojiText text={`${tag.emoji} `} size="compact" />}
      {tag.label}
    </span>
  )
}
