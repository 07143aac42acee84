/*
 * Builds the question and the still empty answer for a send request, and hands both back to the
 * caller. A retry reuses the question and adds a version of the answer; an edit adds a version of
 * the question; anything else appends a new turn. Each way first checks the request against the
 * branch that is shown, and the answer then takes its turn and parent from the question.
 */
import type {
  ChatMessage,
  ContentChunk,
  MessageKey,
  MessagePlace,
  SendRequest
} from "#shared/records/chat/index.ts"
import { makeMessageId } from "../base/messageId.ts"
import { toReadUrl } from "../files/StoredFiles.ts"
import { chatHasChanged } from "./ChatRefusal.ts"
import type { Conversation } from "./Conversation.ts"
import type { StoredChat } from "./StoredChat.ts"

interface Turn {
  readonly question: ChatMessage
  /** Without a word so far. */
  readonly answer: ChatMessage
}

/**
 * The messages that a request makes, each in its place of the conversation. A retried question stays
 * the one that it is. Refuses when what the request speaks of is not shown any more.
 */
export function makeMessages(
  request: SendRequest,
  chat: StoredChat,
  conversation: Conversation,
  now: number
): Turn {
  const { agentId, agentsApiAgentId } = request
  const common = {
    chatId: chat.id,
    visibility: chat.visibility,
    createdAt: new Date(now),
    agentId,
    agentsApiAgentId
  }
  const { branch } = conversation

  if (request.mode === "retry") {
    const { id, parentId, parentVersion } = expectShown(branch, request.retried)
    // What is retried has to be an answer, because only the first question of a chat has no
    // parent, and the parent is taken for granted here.
    const question = conversation.message({ id: parentId!, version: parentVersion! })
    const version = conversation.nextVersion(id)
    return { question, answer: makeAnswer(question, { ...common, id, version }) }
  }

  const content = {
    contentChunks: request.message.contentChunks,
    content: textOf(request.message.contentChunks),
    files: request.message.files.map((file) => ({
      type: file.type,
      name: file.name,
      url: "url" in file ? toReadUrl(file.url) : "",
      inlineId: null
    })),
    quotedContent: request.message.quotedContent ?? null,
    reviewComments: request.message.reviewComments ?? [],
    computerAccess: request.computerAccess,
    createdById: chat.createdById
  }
  // An edit keeps id, turn and parent and changes only the version, so the new wording stands
  // beside the old one. For a chat without an id, nothing may come before the message.
  const place =
    request.mode === "edit"
      ? editedPlace(expectShown(branch, request.edited), conversation)
      : nextPlace(branch, request.chatId === null ? null : request.after, chat.id)
  // Later spreads win: the defaults come first, so that content and place can replace them. The
  // status "success" stays, as a question is complete at once.
  const question: ChatMessage = { ...emptyMessage, ...common, ...content, ...place, role: "user" }
  // Even after an edit the answer gets a new id and starts at version 1; its parentVersion ties it
  // to the new wording.
  const answer = makeAnswer(question, { ...common, id: makeMessageId(chat.id), version: 1 })
  return { question, answer }
}

/** What the user wrote, as plain text. */
export const textOf = (chunks: readonly ContentChunk[]): string =>
  chunks
    .map((chunk) =>
      chunk.type === "text" ? chunk.text : chunk.type === "inline_tag" ? `${chunk.label} ` : ""
    )
    .join("")

export const makeAnswer = (
  question: ChatMessage,
  fields: Pick<ChatMessage, "id" | "version" | "chatId" | "visibility" | "createdAt"> &
    Partial<Pick<ChatMessage, "agentId" | "agentsApiAgentId">>
): ChatMessage => ({
  ...emptyMessage,
  ...fields,
  turn: question.turn,
  parentId: question.id,
  parentVersion: question.version,
  role: "assistant",
  generationStatus: "in-progress",
  model: "oska-large"
})

type PlaceOfMessage = Pick<ChatMessage, "id" | "version" | "turn" | "parentId" | "parentVersion">

const editedPlace = (
  { id, turn, parentId, parentVersion }: MessagePlace,
  conversation: Conversation
): PlaceOfMessage => ({
  id,
  version: conversation.nextVersion(id),
  turn,
  parentId,
  parentVersion
})

function nextPlace(
  branch: readonly MessagePlace[],
  after: MessageKey | null,
  chatId: string
): PlaceOfMessage {
  const last = branch.at(-1)
  // With an empty branch and no predecessor both sides are undefined, which passes and starts turn
  // 0. If the branch ends in version 2 and the request names version 1, it is refused.
  if (last?.id !== after?.id || last?.version !== after?.version) throw chatHasChanged()
  return {
    id: makeMessageId(chatId),
    version: 1,
    turn: last ? last.turn + 1 : 0,
    parentId: last?.id ?? null,
    parentVersion: last?.version ?? null
  }
}

function expectShown(branch: readonly MessagePlace[], key: MessageKey): MessagePlace {
  // The id alone isn't enough: another version of the same message may be the one shown.
  const place = branch.find(({ id, version }) => id === key.id && version === key.version)
  if (!place) throw chatHasChanged()
  return place
}

/**
 * Spreading copies only the top level, so messages share these empty arrays unless they bring
 * their own. Replace them, never push into them.
 */
export const emptyMessage = {
  versionCount: 1,
  prevVersion: null,
  nextVersion: null,
  status: "active",
  generationStatus: "success",
  createdById: null,
  content: null,
  contentChunks: [],
  files: [],
  model: null,
  agentId: null,
  agentsApiAgentId: null,
  reaction: "neutral",
  moderationCategory: null,
  memories: null,
  references: null,
  isAcceleratedAnswer: false,
  followups: [],
  quotedContent: null
} satisfies Partial<ChatMessage>
