/*
 * Runs one table of cases against a chat that has version 1 of "plan" and, unless a case brings
 * its own messages, a last answer with a draft.
 */
import { expect, it } from "vitest"
import { aMessage } from "#shared/records/chat/fixtures/aMessage.ts"
import { isOpenCanvaAvailable } from "./isOpenCanvaAvailable.ts"

/**
 * Its draftId is the id that the last two cases have open. They differ only in whether another
 * message follows it.
 */
const draft = aMessage({ contentChunks: [{ type: "draft_canva", draftId: "draft", content: "" }] })

it.each([
  { when: "nothing is open", openCanva: null, is: true },
  { when: "the chat has this version", openCanva: { id: "plan", version: 1 }, is: true },
  { when: "the chat has another version", openCanva: { id: "plan", version: 2 }, is: false },
  { when: "the last answer has its draft", openCanva: { id: "draft", version: 0 }, is: true },
  {
    when: "an earlier answer has its draft",
    openCanva: { id: "draft", version: 0 },
    messages: [draft, aMessage()],
    is: false
  }
])("keeps a document open when $when: $is", ({ openCanva, messages = [draft], is }) => {
  const canvas = [{ id: "plan", version: 1 }]
  expect(isOpenCanvaAvailable({ openCanva, canvas, messages })).toBe(is)
})
