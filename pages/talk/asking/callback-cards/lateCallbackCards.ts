/*
 * Puts each callback card behind a dynamic import, so that importing this module does not load the
 * code of the cards. It also tells from the chunks of a message whether a callback is pending that
 * has its card inside the message.
 */
import type { ChatMessage, ChunkOf } from "#shared/records/chat/index.ts"
import { getPendingTaskCallbackChunks } from "#shared/records/task-callbacks/index.ts"
import { createLateComponent } from "../../../base/design-system/index.ts"

interface CallbackCardProps {
  readonly part: ChunkOf<"task_callback">
}

// Few answers have one.
export const EnableSkillBlock = createLateComponent<CallbackCardProps>(
  async () => (await import("./EnableSkillBlock.tsx")).EnableSkillBlock
)
export const EnableConnectorBlock = createLateComponent<CallbackCardProps>(
  async () => (await import("./EnableConnectorBlock.tsx")).EnableConnectorBlock
)
export const ConnectorRateLimitBlock = createLateComponent<CallbackCardProps>(
  async () => (await import("./ConnectorRateLimitBlock.tsx")).ConnectorRateLimitBlock
)

/**
 * Names are compared exactly. A pending callback with any other name does not make a message count
 * as waiting.
 */
const answeredInMessage = new Set([
  "ask_enable_connector",
  "ask_enable_skill",
  "ask_retry_or_continue_rate_limit"
])

/** Whether the answer waits for a card that stands in it. */
export const hasPendingCallbackCard = ({ contentChunks }: ChatMessage): boolean =>
  getPendingTaskCallbackChunks(contentChunks ?? []).some(({ callbackName }) =>
    answeredInMessage.has(callbackName)
  )
