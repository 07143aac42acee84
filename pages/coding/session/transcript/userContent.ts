/*
 * Reads a user's message in two ways: as the parts drawn in its text, and as the files that it
 * names. A chunk falls to one of the two readings or to neither, and both keep the order of the
 * message. Previews arrive in lists of their own and are matched by id, so both readings also work
 * without them.
 */
import type { ChunkOf, ContentChunk } from "#shared/service/code/chunks.ts"
import type { AttachmentPreview, ConnectorPreview } from "../../session-records/index.ts"

/** What a user's message is drawn from. */
export type UserContentPart =
  | { readonly type: "text"; readonly text: string }
  | {
      readonly type: "skill"
      readonly skillId: string
      readonly preview?: { readonly name: string }
    }
  | { readonly type: "plugin"; readonly name: string; readonly displayName: string }
  | { readonly type: "connector"; readonly connectorId: string; readonly preview?: unknown }

export function getUserMessageContentParts(
  contentChunks: readonly ContentChunk[],
  connectorPreviews: readonly ConnectorPreview[] = []
): readonly UserContentPart[] {
  return contentChunks.flatMap((chunk): readonly UserContentPart[] => {
    if (chunk.type === "text") return [{ type: "text", text: chunk.text }]
    if (chunk.type === "plugin_mention") {
      return [{ type: "plugin", name: chunk.name, displayName: chunk.displayName }]
    }
    if (chunk.type !== "resource_id") return []
    const { subType, id, name } = chunk
    if (subType === "skill") {
      // An empty name counts as none, and the preview is then left out.
      return [{ type: "skill", skillId: id, ...(name && { preview: { name } }) }]
    }
    if (subType !== "connector") return []
    // If two previews share a connectorId, the first one wins.
    const known = connectorPreviews.find(({ connectorId }) => connectorId === id)
    return [{ type: "connector", connectorId: id, ...(known && { preview: known.display }) }]
  })
}

/** A file that a message names. */
export type MessageFileChunk = ChunkOf<"resource_link" | "resource_id">

export type AttachmentChunk = MessageFileChunk & {
  readonly preview?: Omit<AttachmentPreview, "resourceId">
}

export function getMessageAttachmentChunks(
  contentChunks: readonly ContentChunk[],
  previews: readonly AttachmentPreview[] = []
): readonly AttachmentChunk[] {
  // If two previews share a resourceId, the last one wins. A link is looked up by its uri, so it
  // gets a preview only when a resourceId equals that uri.
  const previewByKey = new Map(previews.map((preview) => [preview.resourceId, preview]))
  return contentChunks
    .filter(isMessageFileChunk)
    .map((chunk) => addPreview(chunk, previewByKey.get(getMessageFileKey(chunk))))
}

function addPreview(
  chunk: MessageFileChunk,
  known: AttachmentPreview | undefined
): AttachmentChunk {
  if (!known) return chunk
  const { mimeType, name, size, uri } = known
  // The fields are named one by one to keep resourceId out of the preview.
  return { ...chunk, preview: { mimeType, name, size, uri } }
}

/**
 * Narrower than its type: MessageFileChunk admits any resource_id, but skills and connectors do
 * not pass here.
 */
export const isMessageFileChunk = (chunk: ContentChunk): chunk is MessageFileChunk =>
  chunk.type === "resource_link" || (chunk.type === "resource_id" && chunk.subType === "attachment")

export const getMessageFileKey = (file: MessageFileChunk): string =>
  file.type === "resource_link" ? file.uri : file.id

/** What another message names the file with. */
export function toMessageFileReference(file: ContentChunk) {
  // Only what identifies the file is taken, so a preview stays behind. A resource_id of any
  // subType is accepted, and every other kind of chunk throws.
  if (file.type === "resource_link") return { type: file.type, uri: file.uri }
  if (file.type === "resource_id") return { type: file.type, subType: file.subType, id: file.id }
  throw new Error("Unhandled message file reference")
}
