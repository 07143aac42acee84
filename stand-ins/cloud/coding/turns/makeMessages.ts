import { randomUUID } from "node:crypto"
import type { CodeSessionMessage, CodeSessionState } from "#shared/service/code/messages.ts"

/** What a user, or a loop, has said. */
export type Asked = Pick<CodeSessionMessage, "contentChunks"> &
  Partial<
    Pick<CodeSessionMessage, "idempotencyKey" | "messageContext" | "origin" | "source" | "turnId">
  >

export const emptyState: CodeSessionState = {
  status: "waiting",
  messages: [],
  backgroundProcesses: [],
  subagents: []
}

/** Begins a turn, unless the message comes in the middle of one. */
export function makeQuestion(
  { messages }: Pick<CodeSessionState, "messages">,
  sessionId: string,
  asked: Asked,
  now: number,
  turn = (messages.at(-1)?.turn ?? -1) + 1
): CodeSessionMessage {
  return {
    id: randomUUID(),
    sessionId,
    role: "user",
    turn,
    turnId: randomUUID(),
    status: "complete",
    createdAt: new Date(now).toISOString(),
    ...asked
  }
}

/** Still empty. */
export function makeAnswer(question: CodeSessionMessage, now: number): CodeSessionMessage {
  const { sessionId, turn, turnId } = question
  const id = randomUUID()
  return {
    id,
    sessionId,
    role: "assistant",
    turn,
    turnId,
    forkEntryId: id,
    status: "generating",
    contentChunks: [],
    createdAt: new Date(now).toISOString()
  }
}

/** What the agent reads of a message. */
export const textOf = ({ contentChunks }: Pick<CodeSessionMessage, "contentChunks">): string =>
  contentChunks.map((chunk) => (chunk.type === "text" ? chunk.text : "")).join("")
