/*
 * Checks the plain functions behind the composer without rendering anything: claiming a prewarm
 * slot, trimming what is sent, finding a comment's document and finding the run that is still
 * pending. Time and storage are passed in, so no test has to wait or touch the browser.
 */
import { expect, it } from "vitest"
import { aMessage } from "#shared/records/chat/fixtures/aMessage.ts"
import type { KvCachePrewarmInput } from "#shared/service/chat.ts"
import {
  coerceSubmitPayloadByMode,
  FORM_DEFAULT_VALUES,
  CHAT_INPUT_SETTINGS,
  type ReviewComment
} from "../../../talk/composer/index.ts"
import { getPendingHarnessDelegateExecution } from "../../../talk/message-model/index.ts"
import { getCanvasCommentOpenTarget } from "./getCanvasCommentOpenTarget.ts"
import {
  KV_CACHE_PREWARM_MIN_INTERVAL_MS,
  tryClaimKvCachePrewarmSlot
} from "./kvCachePrewarmSlots.ts"

const chat: KvCachePrewarmInput = {
  context: "existing_work_chat",
  chatId: "1",
  clientPromptData: {},
  libraryIds: []
}

it("prepares each chat once in a while, and nothing without storage", () => {
  // A map in place of the session's storage, with null for a missing key as the real one has it.
  const stored = new Map<string, string>()
  const storage = {
    getItem: (key: string) => stored.get(key) ?? null,
    setItem: (key: string, value: string) => void stored.set(key, value)
  }
  const claim = (now: number, input = chat, scope = "ann") =>
    tryClaimKvCachePrewarmSlot(storage, now, input, scope)
  // The first claim stores 0. At 9 the same chat is refused, while another chat or another scope
  // has its own key and succeeds.
  expect([claim(0), claim(9), claim(9, { ...chat, chatId: "2" }), claim(9, chat, "ben")]).toEqual([
    true,
    false,
    true,
    true
  ])
  // Exactly 60000 after the first claim is late enough, as the comparison is strict. The refused
  // claim at 9 has not moved the stored time.
  expect(claim(KV_CACHE_PREWARM_MIN_INTERVAL_MS)).toBe(true)
  // Reading still works and finds nothing for "cleo", so the claim gets as far as writing, and the
  // error there turns into false.
  const full = {
    ...storage,
    setItem: () => {
      throw new Error("Full")
    }
  }
  expect(tryClaimKvCachePrewarmSlot(full, 0, chat, "cleo")).toBe(false)
})

/**
 * The version is also the id, which keeps two comments on the same document apart.
 */
const comment = (canvaVersion: number): ReviewComment => ({
  id: String(canvaVersion),
  type: "text",
  instruction: "Shorter",
  source: { type: "canvas", canvaId: "plan", canvaType: "document", canvaVersion },
  anchor: { type: "text", selectedText: "long", textBefore: "", textAfter: "" }
})

it("sends from work neither annotations nor an agent nor connectors", () => {
  const chosen = { id: "1", name: "One" }
  // Everything that work drops is filled in here, or its removal would not show.
  const record = {
    ...FORM_DEFAULT_VALUES,
    annotations: [{ id: "1", comment: "Why?" }],
    reviewComments: [comment(1)],
    agent: { is: "wendle-agent", id: "1" } as const,
    connectors: [chosen],
    workflow: chosen
  }
  const settings = CHAT_INPUT_SETTINGS
  expect(coerceSubmitPayloadByMode(record, { productType: "work", settings })).toEqual({
    ...record,
    annotations: [],
    agent: null,
    connectors: [],
    workflow: null
  })
  // The same record in a text-only chat loses its review comments and keeps its agent and
  // connectors.
  const textOnly = { ...settings, interactionMode: "text-only" } as const
  expect(coerceSubmitPayloadByMode(record, { productType: "chat", settings: textOnly })).toEqual({
    ...record,
    reviewComments: []
  })
})

it("opens a comment on its version of the document, with the others that stand there", () => {
  const [first, second] = [
    { id: "plan", version: 1 },
    { id: "plan", version: 2 }
  ] as const
  const comments = [comment(1), comment(2)]
  // By default version 1 is in the list, version 2 is open and the comment is on version 2, so
  // each case states only what differs.
  const open = (options: Partial<Parameters<typeof getCanvasCommentOpenTarget>[0]>) =>
    getCanvasCommentOpenTarget({
      canvases: [first],
      currentComments: comments,
      openCanvas: second,
      comment: comment(2),
      ...options
    })
  // Version 2 is missing from the list and is found because it is open. The comment on version 1
  // is filtered out.
  expect(open({})).toEqual({ canvas: second, comments: [comments[1]] })
  // With nothing open, version 2 is nowhere to be found.
  expect(open({ openCanvas: null })).toBeUndefined()
  // Version 1 comes from the list although version 2 is open. Without known comments the result
  // holds just the one asked about.
  expect(open({ comment: comment(1), currentComments: undefined })).toEqual({
    canvas: first,
    comments: [comments[0]]
  })
})

const run = (executionId: string, status: "pending" | "canceled") => ({
  type: "task_callback" as const,
  callbackId: executionId,
  callbackName: "delegate_workflow_execution" as const,
  input: { workflowVersionId: "w", executionId },
  result: { status }
})

it("knows the last run that an answer still waits for", () => {
  const find = (...contentChunks: ReturnType<typeof run>[]) =>
    getPendingHarnessDelegateExecution(aMessage({ contentChunks }))?.executionId
  // Run 3 is last but canceled, so the later of the two pending runs is the answer.
  expect(find(run("1", "pending"), run("2", "pending"), run("3", "canceled"))).toBe("2")
  expect(find(run("1", "canceled"))).toBeUndefined()
})
