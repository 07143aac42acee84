import type { Schema } from "effect"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import type { ChatMessage } from "#shared/records/chat/index.ts"
import { getPendingTaskCallbackChunks } from "#shared/records/task-callbacks/index.ts"

/** A tool of an app that an answer waits for. */
export interface AppCall {
  readonly callbackId: string
  /** Tells it from the calls of all other answers. */
  readonly runId: string
  /** By which the model has called the tool. */
  readonly name: string
  readonly input: Readonly<Record<string, Schema.Json>>
}

/** What the message waits for of apps, without calls that no tool could read. */
export const readAppCalls = ({
  id,
  version,
  contentChunks
}: Pick<ChatMessage, "id" | "version" | "contentChunks">): readonly AppCall[] =>
  getPendingTaskCallbackChunks(contentChunks ?? []).flatMap((callback) => {
    if (callback.callbackName !== "client_tool_call" || !isRecord(callback.input)) return []
    const { callbackId, taskName, input } = callback
    const runId = JSON.stringify([id, version, callbackId])
    return { callbackId, runId, name: taskName, input: input as AppCall["input"] }
  })
