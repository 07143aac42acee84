/** Pages put the bytes of a message's files below it. */
const ATTACHMENTS_PATH = "/api/code-attachments/"

/** Where a file belongs. Each part is the name of a folder or file. */
export interface AttachmentTarget {
  readonly sessionId: string
  readonly messageIdempotencyKey: string
  readonly attachmentId: string
}

/** What can be a name on every disk, and leads nowhere else. */
export const isPathId = (text: string): boolean => /^[\w-]{1,128}$/.test(text)

export const isCodeAttachmentPath = (pathname: string): boolean =>
  pathname.startsWith(ATTACHMENTS_PATH)

export const uploadPathOf = ({
  sessionId,
  messageIdempotencyKey,
  attachmentId
}: AttachmentTarget): string =>
  `${ATTACHMENTS_PATH}${sessionId}/${messageIdempotencyKey}/${attachmentId}`

export function parseUploadTarget(pathname: string): AttachmentTarget | null {
  if (!isCodeAttachmentPath(pathname)) return null
  const parts = pathname.slice(ATTACHMENTS_PATH.length).split("/")
  const [sessionId, messageIdempotencyKey, attachmentId] = parts as [string, string, string]
  if (parts.length !== 3 || !parts.every(isPathId)) return null
  return { sessionId, messageIdempotencyKey, attachmentId }
}
