import { expect, it } from "vitest"
import { aMessage } from "#shared/records/chat/fixtures/aMessage.ts"
import type { ChatMessage } from "#shared/records/chat/index.ts"
import {
  keepMostRecentDrafts,
  type DraftsByChat,
  withQuotaExceededFallback
} from "../../../service/kept/index.ts"
import { EMPTY_SLASH_NODE_ATTRS } from "../content/composerSchema.ts"
import { buildUploadedLocalFile } from "../input-data/ChatInputFile.ts"
import { getPromptHistory } from "./getPromptHistory.ts"
import { readDraft, writeDraft } from "./readDraft.ts"

const aDraft = (updatedAt?: number) => ({
  serializedMessage: "[]",
  serializedFiles: "[]",
  ...(updatedAt !== undefined && { updatedAt })
})

it("drops the drafts that are oldest or have no time, in the order of the store", () => {
  const drafts = { a: aDraft(3), b: aDraft(), c: aDraft(1), d: aDraft(), e: aDraft(2) }
  expect(Object.keys(keepMostRecentDrafts(drafts, 4))).toEqual(["d", "c", "e", "a"])
  expect(Object.keys(keepMostRecentDrafts(drafts, 2))).toEqual(["e", "a"])
  expect(keepMostRecentDrafts(drafts, 5)).toBe(drafts)
  expect(keepMostRecentDrafts(drafts, 0)).toEqual({})
})

it("counts the drafts of coding apart, each kind for itself", () => {
  const names = ["chat", "code session a", "code session b", "code new home"]
  const drafts = Object.fromEntries(names.map((name, at) => [name, aDraft(at)]))
  expect(Object.keys(keepMostRecentDrafts(drafts, 1)).toSorted()).toEqual([
    "chat",
    "code new home",
    "code session b"
  ])
})

it("keeps remarks and comments, and files that are found without their address", () => {
  const reference = { type: "resource_id", subType: "attachment", id: "f" }
  const plan = buildUploadedLocalFile({
    localAttachmentId: "a",
    type: "image",
    name: "plan.png",
    mimeType: "image/png",
    size: 9,
    b64Data: "",
    reference: { referenceType: "message_file", reference },
    preview: { type: "browser_read_url", url: "blob:gone-by-then" }
  })
  const annotations = [{ id: "n", comment: "Why?" }]
  const reviewComments = [
    {
      id: "c",
      type: "canvas",
      instruction: "Shorter",
      source: { type: "canvas", canvaId: "report", canvaType: "text", canvaVersion: 2 },
      anchor: { type: "text", selectedText: "late", textBefore: "came", textAfter: "" }
    }
  ] as const
  const draft = readDraft(writeDraft({ message: [], files: [plan], annotations, reviewComments }))
  expect(draft).toMatchObject({ annotations, reviewComments })
  expect(draft.files).toMatchObject([{ name: "plan.png", upload: { reference: { reference } } }])
  expect(JSON.stringify(draft.files)).not.toContain("blob:")
})

it.each([
  { when: "room for two", room: 2, kept: ["c", "d"] },
  { when: "no room at all", room: 0, kept: [] }
])("writes as many drafts as fit: $when", async ({ room, kept }) => {
  let written: DraftsByChat = {}
  const storage = withQuotaExceededFallback({
    getItem: async () => written,
    removeItem: async () => {},
    setItem: async (drafts) => {
      if (Object.keys(drafts).length > room) throw new DOMException("Full", "QuotaExceededError")
      written = drafts
    }
  })
  await storage.setItem({ a: aDraft(1), b: aDraft(2), c: aDraft(3), d: aDraft(4) })
  expect(Object.keys(written)).toEqual(kept)
})

it("reads the text of a draft whose files are damaged, without their chips", () => {
  const file = { ...EMPTY_SLASH_NODE_ATTRS, slashType: "inline-file", selectedValue: "plan" }
  const message = [
    { type: "text", content: "See " },
    { type: "slash", content: file }
  ]
  const draft = { serializedMessage: JSON.stringify(message), serializedFiles: "[{" }
  expect(readDraft(draft)).toEqual({
    message: [message[0]],
    files: [],
    annotations: [],
    reviewComments: []
  })
  expect(readDraft({ ...draft, serializedMessage: '{"type":"text"}' }).message).toEqual([])
})

const sent = (content: string, fields: Partial<ChatMessage> = {}) =>
  aMessage({ content, ...fields })

it("lists each prompt of a chat once, where it was sent last", () => {
  const messages = [
    sent("Again"),
    sent("Once"),
    sent("Again"),
    sent("Answer", { role: "assistant" }),
    sent("", { contentChunks: [{ type: "text", text: "Chunks" }] }),
    sent("")
  ]
  expect(getPromptHistory(messages)).toEqual(
    ["Once", "Again", "Chunks"].map((content) => [{ type: "text", content }])
  )
})
