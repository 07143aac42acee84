/*
 * Turns a message of the transcript into the text, annotations and attachments from which the
 * composer can be filled, taking file details from the query cache without asking the service.
 */
import type { ResolvedResource } from "#shared/service/code/content.ts"
import { codeTrpcKeys } from "../../../service/code-procedures/index.ts"
import { queryClient } from "../../../service/query/index.ts"
import {
  messageResourceRequests,
  getMessageAttachmentChunks,
  getMessageFileKey
} from "../../session/index.ts"
import type { UserMessageItem } from "../../session/index.ts"
import type { RewoundMessage } from "./composerDataForRewoundMessage.ts"

/** What a message of the transcript says. Its files show as the page has already read them. */
export function readRewoundMessage({
  text,
  message: { sessionId, contentChunks, attachmentPreviews }
}: UserMessageItem): RewoundMessage {
  const attachments = getMessageAttachmentChunks(contentChunks, attachmentPreviews)
  const unknown = attachments.filter(({ preview }) => !preview)
  // These requests are part of the query key. They must be built just as for the query that filled
  // the cache, or nothing is found.
  const resources = [...messageResourceRequests(unknown, [])]
  // getQueryData starts no request. On a miss each attachment stays unresolved, and composerFile
  // falls back to its preview.
  const resolved: Readonly<Record<string, ResolvedResource>> =
    queryClient.getQueryData(
      codeTrpcKeys.sessions.resolveMessageResources.queryKey({ sessionId, resources })
    ) ?? {}
  return {
    text,
    annotations: contentChunks.filter((chunk) => chunk.type === "annotation"),
    attachments: attachments.map((resource) => ({
      resource,
      resolved: resolved[getMessageFileKey(resource)]
    }))
  }
}
