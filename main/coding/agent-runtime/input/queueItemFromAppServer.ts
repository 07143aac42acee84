/*
 * Turns a queued turn of the app server back into a message that pages can show and edit. One
 * input entry is picked, and its annotations are read first, since they keep the parts as the user
 * wrote them. If they are absent or don't fit the schema, the content is rebuilt from the blocks
 * meant for the agent. Annotations are parsed without throwing, so a malformed one counts as
 * absent, while a turn without entries is an error.
 */
import { UserDisplayContentSchema } from "#shared/desktop/agent-runtime/content.ts"
import {
  AnnotationContentChunkSchema,
  MessageContextSchema,
  PluginMentionSchema,
  type MessageContext,
  type UserContentInput
} from "#shared/service/code/content.ts"
import type { QueueItem } from "#shared/service/code/messages.ts"
import type { AppServerPublicQueueItem } from "../replica/ReplicaState.ts"
import {
  DISPLAY_CONTENT_ANNOTATION,
  MESSAGE_CONTEXT_ANNOTATION,
  PersistedAttachmentOwnershipSchema,
  PersistedAttachmentSchema
} from "./displayContent.ts"

type QueueEntry = Pick<AppServerPublicQueueItem["entries"][number], "content" | "annotations">

/** A message that waits for its turn, as pages show and edit it. */
export function queueItemFromAppServer({ id, entries }: AppServerPublicQueueItem): QueueItem {
  const entry = inputEntryOf(entries)
  if (!entry) throw new Error(`Queued turn ${id} has no input entry`)
  return {
    queueItemId: id,
    clientMessageId: entry.entryId ?? null,
    content: queuedContentFromAppServer(entry),
    ...attachmentOwnershipFromAppServer(entry)
  }
}

/** What apps tell the agent along with a message that waits. */
export const queuedMessageContext = ({
  entries
}: AppServerPublicQueueItem): MessageContext | undefined =>
  MessageContextSchema.safeParse(inputEntryOf(entries)?.annotations[MESSAGE_CONTEXT_ANNOTATION])
    .data

/**
 * The user's last entry wins. If no entry has that role the last one of any role is taken, and an
 * empty list gives undefined.
 */
const inputEntryOf = (entries: AppServerPublicQueueItem["entries"]) =>
  entries.findLast(({ role }) => role === "user") ?? entries.at(-1)

/** The message that the entry's files were uploaded for. */
export function attachmentOwnershipFromAppServer(
  entry: Pick<QueueEntry, "annotations">
): Pick<QueueItem, "attachmentMessageIdempotencyKey"> {
  for (const part of displayContentOf(entry) ?? []) {
    // Other parts may not name an owner, so only what parses as a file is asked.
    if (!PersistedAttachmentSchema.safeParse(part).success) continue
    // Parsed from the part itself, since the attachment schema doesn't list the key and its result
    // lacks it. A file without the key is passed over for the next one.
    const owner = PersistedAttachmentOwnershipSchema.safeParse(part).data
    if (owner) return owner
  }
  // Spread into the queue item, this leaves the key out altogether instead of setting it to
  // undefined.
  return {}
}

/** As the user wrote it, else what can be said of the blocks that the agent gets. */
function queuedContentFromAppServer(entry: QueueEntry): UserContentInput[] {
  const shown = displayContentOf(entry)
  // An empty list of shown parts still counts as shown; only undefined leads on to the blocks.
  if (shown) return shown.flatMap(displayPart)
  return entry.content.flatMap((block): UserContentInput[] => {
    switch (block.type) {
      case "text":
        return [block]
      case "image":
      case "resource_link":
        // Image blocks become plain links here: of what they hold, only the address is kept.
        return [{ type: "resource_link", uri: block.uri }]
      default:
        // Embedded resources end here, among them the quoted passages of annotations, which were
        // written for the agent.
        return []
    }
  })
}

function displayPart(part: unknown): UserContentInput[] {
  const attachment = PersistedAttachmentSchema.safeParse(part).data
  if (attachment) {
    const { fileId: id, name, mimeType, size } = attachment
    return [
      { type: "resource_id", subType: "attachment", id, name, display: { name, mimeType, size } }
    ]
  }
  const known =
    AnnotationContentChunkSchema.safeParse(part).data ?? PluginMentionSchema.safeParse(part).data
  if (known) return [known]
  // The type isn't asked: whatever has a string as its text is shown as text, and any other
  // unknown part is left out.
  const text = (part as { readonly text?: unknown }).text
  return typeof text === "string" ? [{ type: "text", text }] : []
}

const displayContentOf = ({ annotations }: Pick<QueueEntry, "annotations">) =>
  UserDisplayContentSchema.safeParse(annotations[DISPLAY_CONTENT_ANNOTATION]).data?.content
