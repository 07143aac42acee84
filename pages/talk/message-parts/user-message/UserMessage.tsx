import { useMemo } from "react"
import type { ChatMessage } from "#shared/records/chat/index.ts"
import { findCustomEmojiShortcodes } from "#shared/records/custom-emoji/index.ts"
import { useFormatter } from "../../../base/i18n/index.ts"
import { CustomEmojiSizeContext } from "../../../parts/markdown/index.ts"
import {
  AnnotationCards,
  PluginMentionsProvider,
  ReadOnlyEditorContent,
  contentChunkExtendedToEditorContent
} from "../../composer/index.ts"
import { useLibraryPluginMentions } from "../plugin-mentions/useLibraryPluginMentions.ts"
import { MessageQuotedContent } from "./MessageQuotedContent.tsx"
import { UserMessageExpandableContent } from "./UserMessageExpandableContent.tsx"
import { UserMessageFiles } from "./UserMessageFiles.tsx"

export function UserMessage({ message }: { readonly message: ChatMessage }) {
  const { content, contentChunks, files, quotedContent, reviewComments } = message
  const written = useMemo(
    () =>
      contentChunkExtendedToEditorContent(
        contentChunks?.length ? contentChunks : [{ type: "text", text: content ?? "" }]
      ),
    [content, contentChunks]
  )
  const pluginMentions = useLibraryPluginMentions(contentChunks ?? [])
  return (
    <>
      <SentAt date={message.createdAt} />
      <UserMessageFiles files={files} />
      <div className="-mx-hang rounded-card-md bg-muted px-hang pt-3.25 pb-3.5 text-read-sm">
        <MessageQuotedContent quotedContent={quotedContent} className="mb-2" />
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
        {reviewComments && <AnnotationCards comments={reviewComments} className="mt-2" />}
      </div>
    </>
  )
}

/** Stands in the margin where the page is wide enough. */
function SentAt({ date }: { readonly date: Date }) {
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

function isOnlyEmojis({ content, contentChunks }: ChatMessage): boolean {
  const text = contentChunks?.length
    ? contentChunks.map((chunk) => (chunk.type === "text" ? chunk.text : "chip")).join("")
    : (content ?? "")
  const length = findCustomEmojiShortcodes(text).reduce((sum, { value }) => sum + value.length, 0)
  return length > 0 && length === text.replace(/\s/g, "").length
}
