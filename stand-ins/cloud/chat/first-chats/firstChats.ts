/*
 * Makes the chats that the first person finds at the start, from a fixed list of conversations.
 * firstChatsOf builds the records, and firstMessagesOf later rebuilds the messages from a record
 * alone. The link between them is the conversation's index, which is written into the chat's id
 * and read back from it, so a changed order of the list gives existing ids other messages. Answers
 * without a written text are played from a scene.
 */
import { apply } from "#shared/helpers/state-patch/index.ts"
import type { ChatMessage } from "#shared/records/chat/index.ts"
import { organizations } from "../../people/organizations.ts"
import { firstPeople } from "../../people/People.ts"
import { AnswerWriter } from "../answers/AnswerWriter.ts"
import { stepsOf } from "../answers/Beat.ts"
import { emptyMessage, makeAnswer } from "../makeMessages.ts"
import { makeMessageId } from "../messageId.ts"
import { chooseScene } from "../scenes/chooseScene.ts"
import type { StoredChat } from "../StoredChat.ts"
import { conversations } from "./conversations.ts"
import { projectIds } from "./firstProjects.ts"

const dayMs = 24 * 60 * 60 * 1000
const minuteMs = 60 * 1000

/**
 * With the index padded to 12 digits this has the shape of a UUID; index 7 ends in 000000000007.
 */
const idStart = "9b2f6e10-0000-4000-8000-"

/** Only the person who is there first has chats from the beginning. */
export function firstChatsOf(personId: string, now: number): StoredChat[] {
  if (personId !== firstPeople[0].id) return []
  const [{ id: organizationId, workspaces }] = organizations as [(typeof organizations)[0]]
  // The first chat of today was asked 7 minutes ago, and the third, if it is from yesterday, a day
  // and 21 minutes ago.
  return conversations.map((chat, index) => {
    // Those of one day lie some minutes apart.
    const askedAt = now - chat.daysAgo * dayMs - (index + 1) * 7 * minuteMs
    const workspace = workspaces[chat.isInOtherWorkspace ? 1 : 0]!
    // An unread chat counts as seen at 0, before its answer. The days left are compared with
    // undefined so that 0 counts as a value too.
    return {
      id: idStart + String(index).padStart(12, "0"),
      organizationId,
      workspaceId: workspace.id,
      productType: chat.isOfChatProduct ? "chat" : "work",
      projectId: chat.project ? projectIds[chat.project] : null,
      visibility: chat.isShared ? "public" : "private",
      permission: chat.isArchived ? "read_only" : "write",
      userTitle: null,
      foundTitle: { text: chat.title, at: askedAt },
      updatedAt: new Date(askedAt),
      answeredAt: askedAt + minuteMs,
      seenAt: chat.isUnread ? 0 : now,
      pinnedPlace: chat.isPinned ? index : null,
      features: null,
      integrations: null,
      libraries: null,
      createdById: personId,
      createdFrom: null,
      createdFromScheduledTaskId: chat.isScheduled ? "5c3e9d70-0000-4000-8000-000000000001" : null,
      meetingId: null,
      expiredAt: null,
      ...(chat.daysLeft !== undefined && {
        retentionExpiresAt: new Date(now + chat.daysLeft * dayMs)
      }),
      copies: chat.isShared ? [{ visibility: "public" }] : []
    }
  })
}

/** None for a chat that began later. */
export function firstMessagesOf({ id: chatId, updatedAt, visibility }: StoredChat): ChatMessage[] {
  // Number drops the zeros of the padding. An index beyond the list finds nothing and ends in no
  // messages, like a foreign id.
  const chat = chatId.startsWith(idStart) && conversations[Number(chatId.slice(idStart.length))]
  if (!chat) return []
  const betweenTurns = chat.turns.length > 100 ? dayMs : 4 * minuteMs
  const messages: ChatMessage[] = []
  for (const [turn, asked] of chat.turns.entries()) {
    // Counted back from the last turn, which falls on updatedAt: three turns lie 8, 4 and 0
    // minutes before it.
    const createdAt = new Date(updatedAt.getTime() - (chat.turns.length - 1 - turn) * betweenTurns)
    const common = { chatId, visibility, createdAt }
    // Taken before the versions are added, so all versions of a question hang on the same answer
    // of the turn before.
    const parent = messages.at(-1)
    // Only the first question can have earlier versions. The current one comes last, which gives
    // it the highest number and makes it the active one.
    const versions = turn === 0 ? [...(chat.earlierVersions ?? []), asked] : [asked]
    for (const [index, [text, answer]] of versions.entries()) {
      const version = index + 1
      const question: ChatMessage = {
        ...emptyMessage,
        ...common,
        id: makeMessageId(chatId, `question-${turn}`),
        version,
        turn,
        parentId: parent?.id ?? null,
        parentVersion: parent?.version ?? null,
        role: "user",
        status: version === versions.length ? "active" : "inactive",
        content: text,
        contentChunks: [{ type: "text", text }]
      }
      // Versions of a question share an id, but each has an answer of its own, so the version is
      // part of the answer's id.
      const id = makeMessageId(chatId, `answer-${turn}-${version}`)
      const empty = makeAnswer(question, { ...common, id, version: 1 })
      // The error is spread last because it must replace the status that the finished answer
      // brings.
      messages.push(question, {
        ...(answer === undefined ? playScene(empty, text) : withText(empty, answer)),
        ...(chat.hasFailed && { generationStatus: "error" })
      })
    }
  }
  return messages
}

const withText = (answer: ChatMessage, text: string): ChatMessage => ({
  ...answer,
  generationStatus: "success",
  contentChunks: [{ type: "text", text }]
})

/**
 * Runs the scene to its end without waiting: the writer's steps are collected, those without
 * patches are left out, and the rest are applied to the empty answer in one go.
 */
function playScene(answer: ChatMessage, text: string): ChatMessage {
  const { scene, question } = chooseScene(text, [])
  const writer = new AnswerWriter(answer)
  scene.answer(writer, question)
  const patches = [...stepsOf(writer.finish())].flatMap((step) =>
    "patches" in step ? step.patches : []
  )
  return apply(answer, patches)
}
