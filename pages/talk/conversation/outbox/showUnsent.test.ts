/*
 * Checks what becomes of a pending question in an answer when the user writes something else
 * instead. The same messages and request go through `showUnsent` twice, and only `isSending`
 * differs.
 */
import { expect, it } from "vitest"
import { aMessage } from "#shared/records/chat/fixtures/aMessage.ts"
import type { ContentChunk, SendRequest } from "#shared/records/chat/index.ts"
import { showUnsent } from "./showUnsent.ts"

const asked: ContentChunk = {
  type: "task_callback",
  callbackId: "c",
  callbackName: "ask_enable_connector",
  input: {},
  result: { status: "pending" }
}
const question = aMessage({ id: "question" })
/**
 * Its parent is the question, so it ends the active branch, where `showUnsent` looks for pending
 * callbacks.
 */
const answer = aMessage({
  id: "answer",
  role: "assistant",
  turn: 1,
  parentId: "question",
  parentVersion: 1,
  contentChunks: [asked]
})
const request: SendRequest = {
  mode: "append",
  requestId: "r",
  chatId: "chat",
  after: { id: "answer", version: 1 },
  message: { contentChunks: [{ type: "text", text: "Never mind" }], files: [] },
  productType: "chat",
  agentId: null,
  agentsApiAgentId: null,
  features: [],
  integrations: [],
  libraries: [],
  disabledFeatures: []
}

it.each([
  { when: "goes out", isSending: true, status: "canceled" },
  { when: "waits, and can be taken back", isSending: false, status: "pending" }
])("tells what an answer asks from what is written instead, which $when", (row) => {
  const unsent = { request, files: [] }
  const { items } = showUnsent({ items: [question, answer] }, { unsent, isSending: row.isSending })
  // New messages are added behind the given two, so index 1 is the answer in both runs: canceled
  // while sending, untouched while waiting.
  expect(items[1]?.contentChunks).toMatchObject([{ result: { status: row.status } }])
})
