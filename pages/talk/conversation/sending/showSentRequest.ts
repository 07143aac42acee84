/*
 * Shows a request in the message list before the service has taken it, and takes it out again when
 * it fails. An append adds a question under a fixed id, an edit adds the next version of a
 * question, and a retry makes the old answer inactive; a placeholder answer then follows the last
 * question of the active branch. Hiding needs the same request that was shown, because it finds
 * the messages to remove or reactivate by the keys derived from it.
 */
import {
  getMessagesActiveBranch,
  type ChatMessage,
  type ChatMessagesList,
  type MessageFile,
  type MessageKey,
  type SendRequest
} from "#shared/records/chat/index.ts"
import {
  createPlaceholderAssistantMessage,
  PLACEHOLDER_ASSISTANT_MESSAGE_ID
} from "../../message-model/index.ts"
import { addEditedVersion } from "./addEditedVersion.ts"

/** No message of the service has it. */
const PLACEHOLDER_USER_MESSAGE_ID = "placeholder:user"

/** A request, and what its files look like until the service shows them. */
export interface SentRequest {
  readonly request: SendRequest
  readonly files: MessageFile[]
}

/** What a request will make of the chat, before the service has taken it. */
export function showSentRequest(list: ChatMessagesList, sent: SentRequest): ChatMessagesList {
  const { request } = sent
  const { items } = withSentQuestion(list, sent)
  // Looked up after the change, so an append or edit finds its new question and a retry the one
  // already there. Without a question there is nothing to answer, and no placeholder is added.
  const question = getMessagesActiveBranch(items).findLast(({ role }) => role === "user")
  return question
    ? { items: [...items, createPlaceholderAssistantMessage(question, request)] }
    : { items }
}

function withSentQuestion(
  list: ChatMessagesList,
  { request, files }: SentRequest
): ChatMessagesList {
  // A retry asks nothing new: the old answer only steps aside for the placeholder.
  if (request.mode === "retry") {
    return setStatus(list, request.retried, "inactive")
  }
  const { agentId, agentsApiAgentId, message } = request
  const content = {
    content: null,
    contentChunks: message.contentChunks,
    files,
    agentId,
    agentsApiAgentId,
    reviewComments: message.reviewComments ?? []
  }
  if (request.mode === "edit") {
    const edited = { ...content, replaced: request.edited, model: null }
    return addEditedVersion(edited)(list) ?? list
  }
  // The end of the active branch, not of the list, whose last item may belong to another version.
  // After turn 3 the question gets turn 4; in an empty chat it gets turn 0 and no parent.
  const last = getMessagesActiveBranch(list.items).at(-1)
  const question: ChatMessage = {
    ...content,
    id: PLACEHOLDER_USER_MESSAGE_ID,
    version: 1,
    versionCount: 1,
    prevVersion: null,
    nextVersion: null,
    chatId: request.chatId ?? "",
    parentId: last?.id ?? null,
    parentVersion: last?.version ?? null,
    turn: last ? last.turn + 1 : 0,
    role: "user",
    status: "active",
    generationStatus: "success",
    createdAt: new Date(),
    createdById: null,
    model: null,
    reaction: "neutral",
    moderationCategory: null,
    memories: null,
    references: null,
    visibility: request.isTemporary ? "incognito" : "private",
    isAcceleratedAnswer: false,
    followups: [],
    quotedContent: message.quotedContent ?? null
  }
  return { items: [...list.items, question] }
}

/** The chat without what a request showed, as if it had never been sent. */
export function hideSentRequest(list: ChatMessagesList, request: SendRequest): ChatMessagesList {
  // The placeholder answer goes in all three modes; what remains to be done depends on the mode.
  const withoutAnswer = hideSentAnswer(list)
  if (request.mode === "retry") return setStatus(withoutAnswer, request.retried, "active")
  if (request.mode === "append") {
    const isOthers = ({ id }: ChatMessage): boolean => id !== PLACEHOLDER_USER_MESSAGE_ID
    return { items: withoutAnswer.items.filter(isOthers) }
  }
  // The edited question shares its id with the one it replaced: editing version 1 showed version
  // 2. Both parts of the key must match, or the original would be removed too.
  const edited = getSentQuestionKey(request)
  return setStatus(
    { items: withoutAnswer.items.filter((message) => !isVersion(message, edited)) },
    request.edited,
    "active"
  )
}

/** Of the question that a request shows. */
export const getSentQuestionKey = (request: Exclude<SendRequest, { mode: "retry" }>): MessageKey =>
  request.mode === "append"
    ? { id: PLACEHOLDER_USER_MESSAGE_ID, version: 1 }
    : { id: request.edited.id, version: request.edited.version + 1 }

/** The question stays: it has not got through, but nobody should have to write it again. */
export const hideSentAnswer = ({ items }: ChatMessagesList): ChatMessagesList => ({
  items: items.filter(({ id }) => id !== PLACEHOLDER_ASSISTANT_MESSAGE_ID)
})

/**
 * Replaces the matching message by a copy. A key that matches nothing changes no message.
 */
const setStatus = (
  { items }: ChatMessagesList,
  key: MessageKey,
  status: ChatMessage["status"]
): ChatMessagesList => ({
  items: items.map((message) => (isVersion(message, key) ? { ...message, status } : message))
})

const isVersion = (message: ChatMessage, { id, version }: MessageKey): boolean =>
  message.id === id && message.version === version
