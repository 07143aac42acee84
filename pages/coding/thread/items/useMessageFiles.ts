/*
 * Lists the files attached to a message, in the order of its attachments. An attachment with a
 * preview is described by it alone; the others go to the service in one query, whose answers are
 * matched to them by file key. Until an answer is there, or if the file isn't available, it is
 * still listed under the name that its own chunk gives.
 */
import { useMemo } from "react"
import { useCodeQuery } from "../../../service/code-procedures/index.ts"
import type { SessionMessage } from "../../session-records/index.ts"
import {
  getMessageAttachmentChunks,
  getMessageFileKey,
  type AttachmentChunk,
  useSessionThreadHost,
  messageResourceRequests
} from "../../session/index.ts"

export interface MessageFile {
  readonly name: string
  readonly type?: string | undefined
  readonly url?: string | undefined
  readonly size?: number | undefined
}

/** The addresses of files are signed for a while. */
const RESOURCES_STALE_MS = 5 * 60_000

/** What came with a message. The page knows its own files; for others it asks the service. */
export function useMessageFiles({
  contentChunks,
  attachmentPreviews
}: SessionMessage): readonly MessageFile[] {
  const { sessionId } = useSessionThreadHost()
  const attachments = useMemo(
    () => getMessageAttachmentChunks(contentChunks, attachmentPreviews),
    [contentChunks, attachmentPreviews]
  )
  const unknown = attachments.filter(({ preview }) => !preview)
  const { data: resolved } = useCodeQuery(
    ({ sessions }) =>
      sessions.resolveMessageResources.queryOptions({
        sessionId: sessionId ?? "",
        resources: [...messageResourceRequests(unknown, [])]
      }),
    { isEnabled: sessionId !== null && unknown.length > 0, staleTime: RESOURCES_STALE_MS }
  )
  return attachments.map((attachment) => {
    // Attachments with a preview are looked up too, but toFile returns before it uses what was
    // found.
    const known = resolved?.[getMessageFileKey(attachment)]
    return toFile(attachment, known?.status === "available" ? known : undefined)
  })
}

interface Found {
  readonly url?: string | undefined
  readonly display?: { readonly name: string; readonly mimeType?: string | undefined } | undefined
}

function toFile(attachment: AttachmentChunk, found: Found | undefined): MessageFile {
  const { preview } = attachment
  if (preview) {
    const { name, mimeType, size, uri } = preview
    return { name, type: mimeType, size, url: uri }
  }
  // Only a link has an address to take a name from; other attachments may bring a name of their
  // own. The name from the service goes before either.
  const name = attachment.type === "resource_link" ? fileNameOf(attachment.uri) : attachment.name
  return {
    name: found?.display?.name ?? name ?? "",
    type: found?.display?.mimeType,
    url: found?.url
  }
}

const fileNameOf = (uri: string): string => uri.split(/[?#]/, 1)[0]?.split("/").at(-1) ?? uri
