import {
  getMessagesActiveBranch,
  getTextContent,
  type ChatMessage,
  type ChatMessagesList,
  type MessageFile,
  type MessageKey,
  type SendRequest,
  isSameMessage
} from "#shared/records/chat/index.ts"
import {
  cancelPendingTaskCallbackChunks,
  getPendingTaskCallbackChunks
} from "#shared/records/task-callbacks/index.ts"
import { createPlaceholderAssistantMessage } from "../../message-model/index.ts"
import { addEditedVersion } from "../sending/addEditedVersion.ts"

/** No message of the service has it. */
const PLACEHOLDER_USER_MESSAGE_ID = "placeholder:user"

/** A request, and what its files look like until the service shows them. */
export interface SentRequest {
  readonly request: SendRequest
  readonly files: MessageFile[]
  /** Of a new chat: under which the desktop keeps its folders until the chat has an id. */
  readonly draftKey?: string | undefined
}

export interface Unsent {
  /** What the service has not taken, as far as the page knows. */
  readonly unsent: SentRequest | null
  /** That is on its way. */
  readonly isSending: boolean
}

/**
 * The service's messages with what a request will make of them. It stands in no copy of the messages: what
 * has not got through belongs to the window that asks.
 */
export function showUnsent(
  list: ChatMessagesList,
  { unsent, isSending }: Unsent
): ChatMessagesList {
  if (!unsent || hasTaken(list, unsent.request)) return list
  const { request } = unsent
  if (!isSending) {
    // The answer that could not be replaced is still there.
    return request.mode === "retry" ? list : { ...list, items: addQuestion(list, unsent) }
  }
  const items = addQuestion(request.mode === "append" ? giveUpQuestions(list) : list, unsent)
  const question = getMessagesActiveBranch(items).findLast(({ role }) => role === "user")
  return {
    ...list,
    items: question ? [...items, createPlaceholderAssistantMessage(question, request)] : items
  }
}

/** Whoever writes on does not want to answer any more. The service says the same in a moment. */
function giveUpQuestions(list: ChatMessagesList): ChatMessagesList {
  const last = getMessagesActiveBranch(list.items).at(-1)
  if (getPendingTaskCallbackChunks(last?.contentChunks ?? []).length === 0) return list
  const items = list.items.map((message) =>
    message === last
      ? { ...message, contentChunks: cancelPendingTaskCallbackChunks(message.contentChunks) }
      : message
  )
  return { ...list, items }
}

/** The service can have taken a question although nobody has heard of it: a page ends, a reply gets lost. */
export const hasTaken = ({ items }: ChatMessagesList, request: SendRequest): boolean =>
  request.mode !== "retry" &&
  items.some(
    (message) =>
      message.role === "user" &&
      message.status === "active" &&
      isInPlaceOf(message, request) &&
      toText(message) === toText(request.message)
  )

const isInPlaceOf = (
  { id, version, parentId, parentVersion }: ChatMessage,
  request: Exclude<SendRequest, { mode: "retry" }>
): boolean =>
  request.mode === "edit"
    ? id === request.edited.id && version > request.edited.version
    : parentId === (request.after?.id ?? null) && parentVersion === (request.after?.version ?? null)

const toText = ({
  contentChunks,
  content = null
}: Pick<ChatMessage, "contentChunks"> & Partial<Pick<ChatMessage, "content">>): string =>
  getTextContent({ contentChunks: contentChunks ?? [] }) || (content ?? "").trim()

function addQuestion(list: ChatMessagesList, { request, files }: SentRequest): ChatMessage[] {
  const { items } = list
  if (request.mode === "retry") {
    return items.map((message) =>
      isSameMessage(message, request.retried) ? { ...message, status: "inactive" } : message
    )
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
    return addEditedVersion(edited)(list)?.items ?? items
  }
  const last = getMessagesActiveBranch(items).at(-1)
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
  return [...items, question]
}

/** Of the question that a request shows. */
export const getUnsentQuestionKey = ({ request }: SentRequest): MessageKey | null => {
  if (request.mode === "retry") return null
  return request.mode === "append"
    ? { id: PLACEHOLDER_USER_MESSAGE_ID, version: 1 }
    : { id: request.edited.id, version: request.edited.version + 1 }
}
