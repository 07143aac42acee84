/*
 * Converts messages between the forms in which they are sent, queued, stored and read. For the
 * agent, content blocks are split into one text and a list of file paths. Messages from a client
 * or from the queue become new history entries, and queue blocks are reshaped into the blocks that
 * `readUserInput` understands.
 */
import { fileURLToPath } from "node:url"
import type {
  AppServerContentBlock,
  AppServerQueueBlock,
  AppServerQueueEntry
} from "#shared/desktop/agent-runtime/content.ts"
import { UserDisplayContentSchema } from "#shared/desktop/agent-runtime/content.ts"
import type { HistoryEntryOf } from "#shared/desktop/agent-runtime/entries.ts"
import type { ParamsOf } from "#shared/desktop/agent-runtime/methods.ts"
import { MessageContextSchema } from "#shared/service/code/content.ts"
import type { UserInput } from "../tools/TurnHost.ts"
import type { NewEntry } from "./HistoryWriter.ts"
import type { LiveSession } from "./LiveSession.ts"

/** A message as the agent reads it. */
export function readUserInput(
  entry: Pick<HistoryEntryOf<"message">, "id" | "content" | "messageContext" | "origin">
): UserInput {
  // Blocks without text give `undefined`, which becomes an empty list and so drops out. An empty
  // string is kept.
  const texts = entry.content.flatMap((block) => readText(block) ?? [])
  // Context follows the message's own text, one paragraph for each name. Strings stay as they are
  // and the rest becomes JSON: a `tab` of { id: 3 } reads as tab: {"id":3}.
  const context = Object.entries(entry.messageContext ?? {}).map(
    ([name, value]) => `${name}: ${typeof value === "string" ? value : JSON.stringify(value)}`
  )
  return {
    entryId: entry.id,
    text: [...texts, ...context].join("\n\n"),
    files: entry.content.flatMap((block) => readFile(block) ?? []),
    loopId: entry.origin?.loopId
  }
}

function readText(block: AppServerContentBlock): string | undefined {
  if (block.type === "text") return block.text
  return block.type === "resource" && block.resource.kind === "text"
    ? block.resource.text
    : undefined
}

/**
 * Only images kept as files and links that name a local file give a path. Embedded text is left to
 * `readText`, so it doesn't turn up twice.
 */
function readFile(block: AppServerContentBlock): string | undefined {
  if (block.type === "image") {
    const { source } = block.attachment
    return source.kind === "file" ? source.path : undefined
  }
  if (block.type !== "resource" || block.resource.kind !== "link") return undefined
  return readPath(block.resource.uri)
}

function readPath(uri: string): string | undefined {
  try {
    // Throws for a malformed URI or one whose scheme isn't `file:`. Callers take `undefined` to
    // mean that there is no local path.
    return fileURLToPath(uri)
  } catch {
    return undefined
  }
}

/** A message that the user has sent just now. */
export function messageFromUser(
  session: LiveSession,
  {
    clientUserMessageId,
    message,
    userDisplayContent,
    messageContext
  }: Omit<ParamsOf<"turn/start">, "sessionId" | "idempotencyKey">
): NewEntry<"message"> & { readonly id: string } {
  // The client's id becomes the entry's id, so both sides name the message alike. Optional parts
  // are left out when absent, not set to `undefined`.
  return {
    type: "message",
    role: "user",
    id: clientUserMessageId,
    sessionId: session.record.id,
    content: message,
    ...(userDisplayContent && { userDisplayContent }),
    ...(messageContext && { messageContext })
  }
}

/** A queued message as it stands in the history once its turn begins. */
export function messageFromQueue(
  entry: AppServerQueueEntry,
  sessionId: string
): NewEntry<"message"> {
  // An annotation that doesn't fit its schema is left out, and the message still goes through
  // without it.
  const display = UserDisplayContentSchema.safeParse(entry.annotations["oska.userDisplayContent"])
  const context = MessageContextSchema.safeParse(entry.annotations["oska.messageContext"])
  return {
    type: "message",
    role: entry.role,
    sessionId,
    content: entry.content.map(blockFromQueue),
    ...(entry.entryId !== undefined && { id: entry.entryId }),
    ...(display.success && { userDisplayContent: display.data }),
    ...(context.success && { messageContext: context.data })
  }
}

function blockFromQueue(block: AppServerQueueBlock): AppServerContentBlock {
  if (block.type === "image") {
    const { uri, mediaType, altText } = block
    const path = readPath(uri)
    // An image that isn't a local file can't be a file attachment, so it becomes a link under its
    // alt text. The block brings no size, hence the 0. `readFile` finds no path in such a link
    // either.
    return path === undefined
      ? { type: "resource", resource: { kind: "link", uri, mediaType, name: altText, size: 0 } }
      : {
          type: "image",
          attachment: { source: { kind: "file", path }, alias: altText, mimeType: mediaType }
        }
  }
  if (block.type === "embedded_resource") {
    const { uri, mediaType, text } = block
    return { type: "resource", resource: { kind: "text", uri, mediaType, text } }
  }
  if (block.type === "resource_link") {
    const { uri, name, mediaType, size } = block
    return { type: "resource", resource: { kind: "link", uri, name, mediaType, size } }
  }
  // What remains needs no reshaping and is passed on as it is.
  return block
}
