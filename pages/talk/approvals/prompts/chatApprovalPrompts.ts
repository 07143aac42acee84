import type {
  AnsweredPrompt,
  HeldApprovalPrompt
} from "#shared/desktop/computer-access/ApprovalPrompt.ts"
import type { ChatMessage } from "#shared/records/chat/index.ts"
import { getPendingTaskCallbackChunks } from "#shared/records/task-callbacks/index.ts"

type Prompts = readonly HeldApprovalPrompt[]
type Answer = Pick<ChatMessage, "role" | "generationStatus" | "contentChunks">

export interface ChatPrompts {
  readonly prompts: Prompts
  /** Null until the service has made the chat. */
  readonly chatId: string | null
}

export interface MessagePrompts extends ChatPrompts {
  readonly message: Answer | null | undefined
}

/** A prompt of a draft may be this chat's: its call tells. */
const canBeOf = (chatId: string | null, { chat }: HeldApprovalPrompt): boolean =>
  "draftKey" in chat || chat.chatId === chatId

/** Those that a message has brought about. */
export function findChatApprovalPrompts({ prompts, chatId, message }: MessagePrompts): Prompts {
  if (message?.role !== "assistant" || prompts.length === 0) return []
  const calls = new Set(
    message.contentChunks?.flatMap((chunk) =>
      // What a call has called in turn waits with it.
      chunk.type === "tool_call" && chunk.parent == null ? [chunk.id] : []
    )
  )
  return prompts.filter((prompt) => canBeOf(chatId, prompt) && calls.has(prompt.toolCallId))
}

/** Those that the message can't go on without, whether they have been answered or not. */
export function findAwaitedApprovalPrompts(place: MessagePrompts): Prompts {
  const { message } = place
  const awaited = new Set(
    message && listAwaitedApprovals(message).map(({ toolCallId }) => toolCallId)
  )
  return findChatApprovalPrompts(place).filter(({ toolCallId }) => awaited.has(toolCallId))
}

export const isOpen = ({ answeredAt }: HeldApprovalPrompt): boolean => answeredAt === null

/** Those of the whole chat, also where its messages do not tell of the call any more. */
export function findAllChatApprovalPrompts({
  prompts,
  chatId,
  messages
}: ChatPrompts & { readonly messages: readonly Answer[] }): Prompts {
  if (prompts.length === 0) return []
  const held = new Set(
    messages.flatMap((message) => findChatApprovalPrompts({ prompts, chatId, message }))
  )
  return prompts.filter(
    (prompt) => held.has(prompt) || ("chatId" in prompt.chat && prompt.chat.chatId === chatId)
  )
}

/** The answer waits for leave that nobody can give on this page. */
export function hasPromptlessDesktopApproval({
  prompts,
  chatId,
  message
}: Omit<MessagePrompts, "prompts"> & {
  /** Null until the desktop has told them. */
  readonly prompts: Prompts | null
}): boolean {
  if (prompts === null || message?.generationStatus !== "success") return false
  const held = findChatApprovalPrompts({ prompts, chatId, message })
  const calls = new Set(held.map(({ toolCallId }) => toolCallId))
  return listAwaitedApprovals(message).some(({ toolCallId }) => !calls.has(toolCallId))
}

/** Those whose answer would help nobody: the chat has gone on without them. */
export function findDeadApprovalPrompts({
  prompts,
  chatId,
  messages
}: ChatPrompts & { readonly messages: readonly Answer[] }): Prompts {
  const last = messages.at(-1)
  if (!last || prompts.length === 0) return []
  const lastCalls = new Set(listToolCallIds(last))
  const olderCalls = new Set(messages.slice(0, -1).flatMap(listToolCallIds))
  const { generationStatus, contentChunks } = last
  const isWaiting =
    generationStatus === "success" && getPendingTaskCallbackChunks(contentChunks ?? []).length > 0
  const isConclusive = isWaiting || generationStatus === "canceled" || generationStatus === "error"
  const awaited = new Set(
    isWaiting ? listAwaitedApprovals(last).map(({ toolCallId }) => toolCallId) : []
  )
  return prompts.filter((prompt) => {
    const { toolCallId } = prompt
    if (!canBeOf(chatId, prompt)) return false
    if (lastCalls.has(toolCallId)) return isConclusive && !awaited.has(toolCallId)
    return olderCalls.has(toolCallId)
  })
}

export interface AnsweredApprovalCallback extends AnsweredPrompt {
  /** What the message waits for. */
  readonly callbackId: string
}

/** What the message waits for and the person has answered. */
export const listAnsweredApprovalCallbacks = (
  prompts: Prompts,
  message: Answer
): readonly AnsweredApprovalCallback[] =>
  listAwaitedApprovals(message).flatMap(({ callbackId, toolCallId }) => {
    const prompt = prompts.find((prompt) => prompt.toolCallId === toolCallId)
    if (!prompt || prompt.answeredAt === null) return []
    return [{ callbackId, promptId: prompt.promptId, answeredAt: prompt.answeredAt }]
  })

/** Whether the answer goes on once somebody has allowed what it wants to do with files. */
export const awaitsDesktopApproval = (message: Pick<ChatMessage, "contentChunks">): boolean =>
  listAwaitedApprovals(message).length > 0

interface AwaitedApproval {
  readonly callbackId: string
  readonly toolCallId: string
}

/** In the order of the message. */
const listAwaitedApprovals = ({
  contentChunks
}: Pick<ChatMessage, "contentChunks">): readonly AwaitedApproval[] =>
  getPendingTaskCallbackChunks(contentChunks ?? []).flatMap((chunk) =>
    chunk.callbackName === "await_desktop_approval"
      ? [{ callbackId: chunk.callbackId, toolCallId: chunk.input.toolCallId }]
      : []
  )

const listToolCallIds = ({ contentChunks }: Answer): readonly string[] =>
  contentChunks?.flatMap((chunk) => (chunk.type === "tool_call" ? [chunk.id] : [])) ?? []
