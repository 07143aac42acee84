import { z } from "zod"
import type { UserDisplayContent } from "#shared/desktop/agent-runtime/content.ts"
import type { TurnContentPart } from "./TurnContent.ts"

export const USER_DISPLAY_CONTENT_VERSION = 1
/** Names this app as the writer. */
export const USER_DISPLAY_CONTENT_HOST = "oska-desktop"
export const PLUGIN_MENTION_DISPLAY_BLOCK = "plugin_mention"

/** Where a queued message keeps it. */
export const DISPLAY_CONTENT_ANNOTATION = "oska.userDisplayContent"
/** Where it keeps what apps tell the agent along with it. */
export const MESSAGE_CONTEXT_ANNOTATION = "oska.messageContext"

/** A file as a message remembers it. Where it lies may change. */
export const PersistedAttachmentSchema = z.object({
  type: z.literal("attachment"),
  fileId: z.string(),
  name: z.string(),
  mimeType: z.string(),
  size: z.number()
})
export type PersistedAttachment = z.infer<typeof PersistedAttachmentSchema>

export const PersistedAttachmentOwnershipSchema = z.object({
  attachmentMessageIdempotencyKey: z.string()
})

/** How pages show a part of a message again later. */
export function displayContentToAppServer(
  part: TurnContentPart
): UserDisplayContent["content"][number] {
  if (part.type === "attachment") {
    const { path: _, ...stored } = part
    return stored
  }
  if (part.type !== "plugin_mention") return part
  const { name, displayName } = part
  return { type: PLUGIN_MENTION_DISPLAY_BLOCK, name, displayName }
}
