/*
 * Builds the thread of a session from the request for it, before the session itself can be read. A
 * prompt becomes an optimistic user message with its delivery state, a goal becomes a generating
 * answer, and both go through the same thread builders as other messages. Ids derive from the
 * idempotency key, so building the same request again gives the same session id.
 */
import type { NewSession } from "#shared/service/code/sessions.ts"
import {
  createAssistantMessageIdempotencyKey,
  getOptimisticSessionId,
  makeProjectedMessageId,
  createOptimisticUserMessage
} from "../../session-records/index.ts"
import type {
  AttachmentPreview,
  EnteredContent,
  SessionMessage
} from "../../session-records/index.ts"
import {
  buildThreadItems,
  buildThreadMessages,
  type AssistantMessageItem,
  type UserMessageItem
} from "./threadItems.ts"

/** A session that was asked for, and that the service may not know yet. */
export interface NewSessionRequest {
  /**
   * While undefined there is nothing to show, and the thread is empty.
   */
  readonly variables:
    | Pick<NewSession, "idempotencyKey" | "content" | "goal" | "worktree">
    | undefined
  readonly status: "pending" | "success" | "error"
  readonly error?: unknown
  /** Milliseconds since the epoch. */
  readonly submittedAt: number
  readonly attachments?: readonly AttachmentPreview[]
  /** The content as its author has entered it. */
  readonly optimisticContent?: readonly EnteredContent[]
}

/**
 * A prompt that failed stays, marked with its error, whereas a goal that failed leaves no message
 * at all.
 */
export function buildNewSessionMessages({
  attachments,
  error,
  optimisticContent,
  variables,
  status,
  submittedAt
}: NewSessionRequest): readonly SessionMessage[] {
  if (!variables) return []
  const { idempotencyKey, content, goal } = variables
  if (goal)
    return status === "error" ? [] : buildNewGoalSessionMessages(idempotencyKey, submittedAt)
  const sessionId = getOptimisticSessionId(idempotencyKey)
  const message = createOptimisticUserMessage(idempotencyKey, sessionId, content, [], {
    attachments,
    content: optimisticContent,
    createdAt: submittedAt
  })
  const delivery =
    status === "error"
      ? { deliveryStatus: "error" as const, error }
      : { deliveryStatus: status === "success" ? ("sent" as const) : ("pending" as const) }
  // The null stands for a session status that the service has not told yet.
  return buildThreadMessages([{ ...message, ...delivery }], null)
}

/** A goal is no message: the session begins with the work on it. */
export function buildNewGoalSessionMessages(
  idempotencyKey: string,
  submittedAt: number
): readonly SessionMessage[] {
  // Turn 0 is used for both the id and the key, as the work on the goal is the session's first
  // turn.
  const sessionId = getOptimisticSessionId(idempotencyKey)
  return [
    {
      id: makeProjectedMessageId({ role: "assistant", turn: 0 }),
      idempotencyKey: createAssistantMessageIdempotencyKey(sessionId, 0),
      sessionId,
      turn: 0,
      role: "assistant",
      status: "generating",
      createdAt: new Date(submittedAt).toISOString(),
      contentChunks: []
    }
  ]
}

export function buildNewSessionThreadItems(
  request: NewSessionRequest
): readonly (UserMessageItem | AssistantMessageItem)[] {
  const items = buildThreadItems(buildNewSessionMessages(request), null)
  // After an error no worktree is being made, so the step goes.
  const isMakingWorktree = request.variables?.worktree !== undefined && request.status !== "error"
  return isMakingWorktree ? items.map(addWorktreeStep) : items
}

/** The first thing that the user waits for. */
function addWorktreeStep<Item extends UserMessageItem | AssistantMessageItem>(item: Item): Item {
  // The step belongs to the answer that is still being made; the user's message comes back as the
  // same object.
  if (item.type !== "assistant-message" || !item.isGenerating) return item
  // Built from the item's id, so the step and its part keep their ids each time the items are
  // built.
  const step = {
    id: `${item.id}:tool-call:worktree-add`,
    kind: "tool_call",
    state: "running",
    toolName: "worktree_add"
  } as const
  const part = {
    type: "harness_steps",
    id: `${item.id}:harness:worktree-creation`,
    steps: [step]
  } as const
  // Copies the item and its parts instead of pushing, so the item passed in stays as it was.
  return { ...item, parts: [...item.parts, part] }
}
