/*
 * Turns the content of a message that was already shown back into input for sending, and lists the
 * resources that such a message refers to. A retry sends annotations first, then the written
 * parts, then the attachments. Annotations without a target are left out.
 */
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import type { Annotation, UserContentInput } from "#shared/service/code/content.ts"
import {
  toMessageFileReference,
  type AttachmentChunk,
  type UserContentPart
} from "./userContent.ts"

export interface RetryableContent {
  readonly contentParts: readonly UserContentPart[]
  readonly attachments: readonly AttachmentChunk[]
  readonly annotations: readonly Annotation[]
}

/** What sending a message again sends. */
export const getRetryMessageContent = ({
  contentParts,
  attachments,
  annotations
}: RetryableContent): readonly UserContentInput[] => [
  ...annotations
    .filter(({ target }) => target !== undefined)
    .map((annotation) => Object.assign({ type: "annotation" as const }, annotation)),
  ...contentParts.map(toRetryContentPart),
  ...attachments.map(toMessageFileReference)
]

/**
 * Skills and connectors go back as ids, with a name where the preview offers one.
 */
export function toRetryContentPart(part: UserContentPart): UserContentInput {
  switch (part.type) {
    case "text":
      return { type: "text", text: part.text }
    case "skill":
      return {
        type: "resource_id",
        subType: "skill",
        id: part.skillId,
        ...(part.preview && { name: part.preview.name })
      }
    case "connector": {
      // The title is used as a name if it is a string; the preview goes along as `display`
      // whatever its shape, unless it is undefined.
      const { preview } = part
      const title = isRecord(preview) ? preview["title"] : undefined
      return {
        type: "resource_id",
        subType: "connector",
        id: part.connectorId,
        ...(typeof title === "string" && { name: title }),
        ...(preview !== undefined && { display: preview })
      }
    }
    case "plugin":
      return { type: "plugin_mention", name: part.name, displayName: part.displayName }
    default:
      // A new type of part has to get a case above, or the whole retry throws.
      throw new Error("Unhandled user message content part")
  }
}

/** Something that a message refers to, and that the page may have to look up. */
export type ResourceRequest =
  | { readonly type: "resource_link"; readonly uri: string }
  | { readonly id: string; readonly target: "attachment" | "connector" | "skill" }

/** Each once, in the order in which the message first names them. */
export function messageResourceRequests(
  attachments: readonly AttachmentChunk[],
  inlineParts: readonly UserContentPart[]
): readonly ResourceRequest[] {
  // A map keeps a key at the place where it was first set, so setting it again does not move the
  // request.
  const requests = new Map<string, ResourceRequest>()
  // The target is part of the key, so a skill and a connector that share an id remain two
  // requests. Links go by their uri alone.
  const add = (request: ResourceRequest) =>
    requests.set("uri" in request ? request.uri : `${request.target}:${request.id}`, request)
  for (const attachment of attachments) {
    add(
      attachment.type === "resource_link"
        ? { type: attachment.type, uri: attachment.uri }
        : { id: attachment.id, target: "attachment" }
    )
  }
  // Runs after the attachments, so these come first in the result; text and plugins ask for
  // nothing.
  for (const part of inlineParts) {
    if (part.type === "connector") add({ id: part.connectorId, target: "connector" })
    if (part.type === "skill") add({ id: part.skillId, target: "skill" })
  }
  return [...requests.values()]
}
