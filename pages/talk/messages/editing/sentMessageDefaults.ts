import type { ChatMessage, MessageFile } from "#shared/records/chat/index.ts"
import type { UserSession } from "#shared/service/session.ts"
import {
  contentChunkExtendedToEditorContent,
  buildUploadedLocalFile,
  type LocalFile,
  type EditorContent
} from "../../composer/index.ts"
import { getStorageUrlFromBrowserReadUrl } from "../../conversation/index.ts"

/** What the editor of a sent message begins with. Without a session it is empty. */
export function getDefaultRichEditorContent(
  { content, contentChunks }: Pick<ChatMessage, "content" | "contentChunks">,
  session: UserSession | null
): EditorContent {
  if (!session) return []
  const chunks = contentChunks?.length
    ? contentChunks
    : [{ type: "text" as const, text: content ?? "" }]
  return contentChunkExtendedToEditorContent(chunks)
}

/** A file of a sent message, as the composer keeps files that are already stored. */
export const toDefaultEditorFile = ({
  name,
  type,
  url
}: Pick<MessageFile, "name" | "type" | "url">): LocalFile =>
  buildUploadedLocalFile({
    localAttachmentId: crypto.randomUUID(),
    storageUrl: getStorageUrlFromBrowserReadUrl(url),
    preview: { type: "browser_read_url", url },
    name: name || "file",
    type,
    b64Data: "",
    mimeType: "",
    size: 0
  })
