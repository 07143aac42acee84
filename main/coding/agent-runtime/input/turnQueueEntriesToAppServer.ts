/*
 * Wraps a message for the agent in the single user entry that the queue stores. The blocks are
 * rewritten in the queue's own shapes, and the display content and message context travel as
 * annotations, each left out when absent. The reader of queued items looks under the same
 * annotation keys and takes the entry id as the client's message id.
 */
import { pathToFileURL } from "node:url"
import type {
  AppServerQueueBlock,
  AppServerQueueEntry
} from "#shared/desktop/agent-runtime/content.ts"
import { DISPLAY_CONTENT_ANNOTATION, MESSAGE_CONTEXT_ANNOTATION } from "./displayContent.ts"
import type { ModelBlock, TurnInput } from "./turnInputToAppServer.ts"

/** A message on its way into the queue: always one entry. */
export const turnQueueEntriesToAppServer = (
  { input, userDisplayContent, messageContext }: TurnInput,
  clientMessageId: string
): [AppServerQueueEntry] => [
  {
    role: "user",
    entryId: clientMessageId,
    content: input.map(queueContentBlockToAppServer),
    annotations: {
      ...(userDisplayContent && { [DISPLAY_CONTENT_ANNOTATION]: userDisplayContent }),
      ...(messageContext && { [MESSAGE_CONTEXT_ANNOTATION]: messageContext })
    }
  }
]

export function queueContentBlockToAppServer(block: ModelBlock): AppServerQueueBlock {
  if (block.type === "text") return block
  if (block.type === "image") {
    const { source, alias, mimeType } = block.attachment
    // The queue names a picture by a file address instead of a path, and its alias becomes the
    // alternative text.
    const uri = pathToFileURL(source.path).href
    return { type: "image", uri, mediaType: mimeType, altText: alias }
  }
  // Only resources are left here, either text carried within the block or a link.
  const { resource } = block
  if (resource.kind === "text") {
    const { uri, mediaType, text } = resource
    return { type: "embedded_resource", uri, mediaType, text }
  }
  const { uri, name, mediaType, size } = resource
  return { type: "resource_link", uri, name, mediaType, size }
}
