import type { ContentChunk } from "#shared/service/code/chunks.ts"
import type { MessageContext, UserContentInput } from "#shared/service/code/content.ts"
import { getOptimisticMessageId } from "./messageIds.ts"
import type {
  AttachmentPreview,
  ConnectorPreview,
  EnteredContent,
  SessionMessage
} from "./SessionMessage.ts"

/** What the page knows of a message that it is about to send. */
export interface OptimisticMessageMetadata {
  /** The content as its author has entered it. */
  readonly content?: readonly EnteredContent[] | undefined
  readonly messageContext?: MessageContext | undefined
  readonly attachments?: readonly AttachmentPreview[] | undefined
  readonly createdAt?: Date | number | undefined
}

/** A message that shows before the service has it. */
export function createOptimisticUserMessage(
  idempotencyKey: string,
  sessionId: string,
  content: readonly UserContentInput[],
  existingMessages: readonly Pick<SessionMessage, "turn">[],
  { attachments = [], messageContext, createdAt, ...metadata }: OptimisticMessageMetadata = {}
): SessionMessage {
  const entered = metadata.content ?? content
  const connectorPreviews = connectorPreviewsOf(entered)
  return {
    id: getOptimisticMessageId(idempotencyKey),
    idempotencyKey,
    sessionId,
    turn: existingMessages.reduce((next, { turn }) => Math.max(next, turn + 1), 0),
    role: "user",
    status: "complete",
    deliveryStatus: "pending",
    contentChunks: extractContentChunks(entered),
    ...(messageContext && { messageContext }),
    ...(attachments.length > 0 && { attachmentPreviews: attachments }),
    ...(connectorPreviews.length > 0 && { connectorPreviews }),
    createdAt: new Date(createdAt ?? Date.now()).toISOString()
  }
}

/** Messages are kept in the form in which they are written. */
export const extractContentChunks = (content: readonly EnteredContent[]): ContentChunk[] => [
  ...content
]

const connectorPreviewsOf = (content: readonly EnteredContent[]): ConnectorPreview[] =>
  content.flatMap((part) =>
    part.type === "resource_id" && part.subType === "connector" && part.display !== undefined
      ? [{ connectorId: part.id, display: part.display }]
      : []
  )

/** Without what only the page needs to show it. */
export const toUserContentInput = (content: readonly EnteredContent[]): UserContentInput[] =>
  content.map((part) => {
    if (part.type !== "resource_id" || part.subType === "attachment") return part
    const { type, subType, id, name } = part
    return { type, subType, id, ...(name !== undefined && { name }) }
  })
