/*
 * Turns an edit into a function from the old message list to a new one, in which the edited copy
 * stands last as the active version.
 */
import type { ChatMessage, ChatMessagesList, MessageKey } from "#shared/records/chat/index.ts"

export interface EditedVersion
  extends
    Pick<ChatMessage, "content" | "contentChunks" | "files" | "model" | "reviewComments">,
    Partial<Pick<ChatMessage, "agentId" | "agentsApiAgentId">> {
  /** The version that it takes the place of. */
  readonly replaced: MessageKey
}

/** Shows an edited message before the service has it. */
export const addEditedVersion =
  ({ replaced, ...edited }: EditedVersion) =>
  (list: ChatMessagesList | undefined): ChatMessagesList | undefined => {
    const original = list?.items.find(
      ({ id, version }) => id === replaced.id && version === replaced.version
    )
    // Without a list, or without the replaced version in it, the input comes back as it is.
    if (!list || !original) return list
    const version = original.version + 1
    // Every version of the message becomes inactive, and an existing successor is kept. If 2 is
    // replaced, 1 still points to 2, and 2 now points to 3.
    const others = list.items.map((message) =>
      message.id === original.id
        ? {
            ...message,
            status: "inactive" as const,
            versionCount: message.versionCount + 1,
            nextVersion: message.nextVersion ?? version
          }
        : message
    )
    // Agent ids, model and review comments fall back to defaults, not to the original's values.
    const added: ChatMessage = {
      ...original,
      ...edited,
      agentId: edited.agentId ?? null,
      agentsApiAgentId: edited.agentsApiAgentId ?? null,
      model: edited.model ?? "default",
      reviewComments: edited.reviewComments ?? [],
      status: "active",
      version,
      versionCount: original.versionCount + 1,
      nextVersion: null,
      createdAt: new Date()
    }
    return { items: [...others, added] }
  }
