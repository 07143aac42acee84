/*
 * Draws one question of the user: the time it was sent, its files, then a box with the quoted
 * content, the written text and the review comments. The chunks, or the plain `content` where
 * there are none, become editor content that is drawn read-only inside the expandable frame.
 * Plugin mentions are looked up from the same chunks and reach the drawn text through a provider,
 * as does the larger size for emojis.
 */
import { useMemo } from "react"
import type { ChatMessage } from "#shared/records/chat/index.ts"
import { findCustomEmojiShortcodes } from "#shared/records/custom-emoji/index.ts"
import { cn } from "../../../base/design-system/index.ts"
import { CustomEmojiSizeContext } from "../../../parts/markdown/index.ts"
import {
  AnnotationCards,
  PluginMentionsProvider,
  ReadOnlyEditorContent,
  contentChunkExtendedToEditorContent
} from "../../composer/index.ts"
import { useLibraryPluginMentions } from "../plugin-mentions/useLibraryPluginMentions.ts"
import { MessageQuotedContent } from "./MessageQuotedContent.tsx"
import { SentAt } from "./SentAt.tsx"
import { UserMessageExpandableContent } from "./UserMessageExpandableContent.tsx"
import { UserMessageFiles } from "./UserMessageFiles.tsx"

export function UserMessage({ message }: { readonly message: ChatMessage }) {
  const { content, contentChunks, files, quotedContent, reviewComments } = message
  // An empty chunk list counts as none, and null content becomes one empty text chunk, so the
  // converter is given at least one chunk.
  const written = useMemo(
    () =>
      contentChunkExtendedToEditorContent(
        contentChunks?.length ? contentChunks : [{ type: "text", text: content ?? "" }]
      ),
    [content, contentChunks]
  )
  const pluginMentions = useLibraryPluginMentions(contentChunks ?? [])
  // Comments can go alone.
  const isText = written.some((run) => run.type === "slash" || run.content.trim() !== "")
  // Comments without text leave the text part out. With neither of them the text part is still
  // drawn, though empty.
  const hasComments = reviewComments !== undefined && reviewComments.length > 0
  return (
    <>
      <SentAt date={message.createdAt} />
      <UserMessageFiles files={files} />
      <div className="-mx-hang rounded-card-md bg-muted px-hang pt-3.25 pb-3.5 text-read-sm">
        <MessageQuotedContent quotedContent={quotedContent} className="mb-2" />
        {(isText || !hasComments) && (
          <UserMessageExpandableContent>
            <CustomEmojiSizeContext value={isOnlyEmojis(message) ? "jumbo" : undefined}>
              <PluginMentionsProvider mentions={pluginMentions}>
                <ReadOnlyEditorContent
                  content={written}
                  className="[&_code]:bg-card [&_pre]:bg-card [&>:first-child]:mt-0 [&>:last-child]:mb-0"
                />
              </PluginMentionsProvider>
            </CustomEmojiSizeContext>
          </UserMessageExpandableContent>
        )}
        {hasComments && (
          <AnnotationCards comments={reviewComments} className={cn(isText && "mt-2")} />
        )}
      </div>
    </>
  )
}

/**
 * A chunk that is not text counts as the four letters of "chip", so one beside emojis normally
 * makes the two lengths differ.
 */
function isOnlyEmojis({ content, contentChunks }: ChatMessage): boolean {
  const text = contentChunks?.length
    ? contentChunks.map((chunk) => (chunk.type === "text" ? chunk.text : "chip")).join("")
    : (content ?? "")
  // Two found values of 3 characters with a space between them give 6 against 6, so true; one
  // beside "ok" gives 3 against 5. Empty text would be 0 against 0, which `length > 0` rules out.
  const length = findCustomEmojiShortcodes(text).reduce((sum, { value }) => sum + value.length, 0)
  return length > 0 && length === text.replace(/\s/g, "").length
}
