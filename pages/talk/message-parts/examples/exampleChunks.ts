/*
 * Holds a finished search and a question without a result, which the galleries spread into chunks
 * and complete with ids, states or results.
 */
import type { ChunkOf } from "#shared/records/chat/index.ts"
import { aToolCall } from "./aMessageView.tsx"

export const search = aToolCall({ publicArguments: { query: "milk price" } })

export const question = {
  type: "task_callback" as const,
  callbackId: "question",
  callbackName: "ask_user_question" as const,
  input: { questions: [{ question: "Which room is it?" }, { question: "Since when?" }] }
} satisfies Partial<ChunkOf<"task_callback">>
