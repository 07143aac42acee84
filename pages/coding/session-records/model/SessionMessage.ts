import type { UserContentInput } from "#shared/service/code/content.ts"
import type { CodeSessionMessage } from "#shared/service/code/messages.ts"

/** A file that was added on this page, for as long as the service has no picture of it. */
export interface AttachmentPreview {
  readonly resourceId?: string | undefined
  readonly mimeType: string
  readonly name: string
  /** In bytes. */
  readonly size: number
  readonly uri: string
}

export interface ConnectorPreview {
  readonly connectorId: string
  /** The connector's record, as its composer showed it. */
  readonly display: unknown
}

/** A message as the page shows it: the service's record, with what only the page knows. */
export interface SessionMessage extends CodeSessionMessage {
  /** Of a message from this page; absent for all others, which have arrived. */
  readonly deliveryStatus?: "pending" | "sent" | "error"
  /** Why it was not sent. */
  readonly error?: unknown
  readonly attachmentPreviews?: readonly AttachmentPreview[]
  readonly connectorPreviews?: readonly ConnectorPreview[]
  /** It has arrived, and its answer has not begun. */
  readonly awaitingResponse?: boolean
  /** Milliseconds since the epoch. */
  readonly awaitingAcknowledgementSince?: number
}

/** A part of a message with what its composer knows beside it. */
export type EnteredContent = UserContentInput
