import { apply } from "#shared/helpers/state-patch/index.ts"
import type { ChatMessage } from "#shared/records/chat/index.ts"
import { AnswerWriter } from "../answers/AnswerWriter.ts"
import { stepsOf } from "../answers/Beat.ts"
import { makeMessageId } from "../base/messageId.ts"
import { findFirstChat } from "../chats/first-chats/firstChats.ts"
import { emptyMessage, makeAnswer } from "../chats/makeMessages.ts"
import type { StoredChat } from "../chats/StoredChat.ts"
import { chooseScene } from "./scenes/chooseScene.ts"

const dayMs = 24 * 60 * 60 * 1000
const minuteMs = 60 * 1000

/** None for a chat that began later. */
export function firstMessagesOf({ id: chatId, updatedAt, visibility }: StoredChat): ChatMessage[] {
  const chat = findFirstChat(chatId)
  if (!chat) return []
  const betweenTurns = chat.turns.length > 100 ? dayMs : 4 * minuteMs
  const messages: ChatMessage[] = []
  for (const [turn, asked] of chat.turns.entries()) {
    const createdAt = new Date(updatedAt.getTime() - (chat.turns.length - 1 - turn) * betweenTurns)
    const common = { chatId, visibility, createdAt }
    const parent = messages.at(-1)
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
      const id = makeMessageId(chatId, `answer-${turn}-${version}`)
      const empty = makeAnswer(question, { ...common, id, version: 1 })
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

function playScene(answer: ChatMessage, text: string): ChatMessage {
  const { scene, question } = chooseScene(text, [])
  const writer = new AnswerWriter(answer)
  scene.answer(writer, question)
  const patches = [...stepsOf(writer.finish())].flatMap((step) =>
    "patches" in step ? step.patches : []
  )
  return apply(answer, patches)
}
