/*
 * Checks the plain functions behind drafts, without a composer or a store. A draft is written and
 * read back, or read from damaged strings, and a list of messages is turned into the prompt
 * history.
 */
import { expect, it } from "vitest"
import { aMessage } from "#shared/records/chat/fixtures/aMessage.ts"
import type { ChatMessage } from "#shared/records/chat/index.ts"
import { EMPTY_SLASH_NODE_ATTRS } from "../content/composerSchema.ts"
import { buildUploadedLocalFile } from "../input-data/ChatInputFile.ts"
import { getPromptHistory } from "./getPromptHistory.ts"
import { readDraft, writeDraft } from "./readDraft.ts"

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
  // Searches the whole file as text, so the address would be found in whatever field it was kept.
  // A `blob:` address ends with the page that made it.
  expect(JSON.stringify(draft.files)).not.toContain("blob:")
})

it("reads the text of a draft whose files are damaged, without their chips", () => {
  const file = { ...EMPTY_SLASH_NODE_ATTRS, slashType: "inline-file", selectedValue: "plan" }
  const message = [
    { type: "text", content: "See " },
    { type: "slash", content: file }
  ]
  // The files are cut off in the middle and are no JSON at all, while the message is intact.
  const draft = { serializedMessage: JSON.stringify(message), serializedFiles: "[{" }
  expect(readDraft(draft)).toEqual({
    message: [message[0]],
    files: [],
    annotations: [],
    reviewComments: []
  })
  // This one is valid JSON but an object and not a list, so it is the schema that turns it down.
  expect(readDraft({ ...draft, serializedMessage: '{"type":"text"}' }).message).toEqual([])
})

const sent = (content: string, fields: Partial<ChatMessage> = {}) =>
  aMessage({ content, ...fields })

// Read from the end: the empty message is passed over, "Chunks" is taken, the answer of the
// assistant is skipped, then "Again" and "Once" are taken, and the first "Again" is already known.
// Turned round, that gives Once, Again, Chunks.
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
