/*
 * Tests the rules of the composer that need no rendering: what makes a message valid, which errors
 * the user is told, and what Escape does. Each case starts from the form's default values and
 * replaces only what it is about.
 */
import { expect, it } from "vitest"
import { EMPTY_SLASH_NODE_ATTRS } from "../content/composerSchema.ts"
import { FORM_DEFAULT_VALUES, type ChatInputRecord } from "../input-data/ChatInputRecord.ts"
import { chatInputSchema, MAX_CONTENT_LENGTH } from "./chatInputSchema.ts"
import { collectFieldErrorsDeep } from "./collectFieldErrorsDeep.ts"
import {
  DOUBLE_ESCAPE_STOP_GENERATION_WINDOW_MS,
  getChatInputEscapeAction
} from "./getChatInputEscapeAction.ts"

const text = (content: string) => [{ type: "text" as const, content }]
/**
 * The skill id matters: the library chip has none and does not make a message, the skill chip has
 * one and does.
 */
const chip = (subType: string, skillId = "") => [
  {
    type: "slash" as const,
    content: { ...EMPTY_SLASH_NODE_ATTRS, subType, skillId, selectedValue: "one" }
  }
]
/**
 * Counts as 6 characters, 4 for the comment and 2 for the label.
 */
const annotation = { id: "1", comment: "1234", label: "56" }
/**
 * Counts as 10 characters: 3 for the instruction, 4 for the address, and 1 + 0 + 2 for the
 * passage. With the annotation that makes the 16 that the limit cases subtract.
 */
const reviewComment = {
  id: "1",
  type: "text",
  instruction: "123",
  source: { type: "url", url: "4567" },
  anchor: { type: "text", selectedText: "8", textBefore: "", textAfter: "90" }
} as const

// The last two cases lie on either side of the limit: MAX_CONTENT_LENGTH - 16 + 16 is just
// allowed, and one more letter gives 1,000,001.
it.each<{ when: string; values: Partial<ChatInputRecord>; issues: string[] }>([
  { when: "nothing at all", values: {}, issues: ["empty_message"] },
  { when: "blanks", values: { message: text(" \n") }, issues: ["empty_message"] },
  { when: "a library chip", values: { message: chip("library") }, issues: ["empty_message"] },
  { when: "a skill chip", values: { message: chip("skill", "s") }, issues: [] },
  { when: "a workflow", values: { workflow: { id: "1", name: "Weekly" } }, issues: [] },
  { when: "an annotation", values: { annotations: [annotation] }, issues: [] },
  {
    when: "text and remarks of exactly the limit",
    values: {
      message: text("a".repeat(MAX_CONTENT_LENGTH - 16)),
      annotations: [annotation],
      reviewComments: [reviewComment]
    },
    issues: []
  },
  {
    when: "one character more",
    values: {
      message: text("a".repeat(MAX_CONTENT_LENGTH - 15)),
      annotations: [annotation],
      reviewComments: [reviewComment]
    },
    issues: ["content_limit_exceeded"]
  }
])("a message of $when", ({ values, issues }) => {
  // A valid record has no error, which is compared as an empty list.
  const { error } = chatInputSchema.safeParse({ ...FORM_DEFAULT_VALUES, ...values })
  expect(error?.issues.map(({ message }) => message) ?? []).toEqual(issues)
})

it("tells each thing once that the user can do something about", () => {
  const tooLong = { type: "validation", message: "content_limit_exceeded" }
  // The same error sits under a file and under the message and must come out once. The one under
  // the workflow is not for display, so it must not come out at all.
  const errors = {
    files: [null, { upload: tooLong }],
    message: tooLong,
    workflow: { message: "empty_message" }
  }
  expect(collectFieldErrorsDeep(errors)).toEqual([tooLong])
})

// The window includes its end: 1000 ms after the first press still stops the answer, 1001 ms
// counts as a first press again. Text turns a reset into "ignore" but does not prevent stopping.
it.each([
  { when: "a first Escape", since: null, action: "reset" },
  {
    when: "a second one",
    since: DOUBLE_ESCAPE_STOP_GENERATION_WINDOW_MS,
    action: "stop_generation"
  },
  { when: "a late one", since: DOUBLE_ESCAPE_STOP_GENERATION_WINDOW_MS + 1, action: "reset" },
  { when: "a late one over a text", since: 9999, message: text("a"), action: "ignore" },
  { when: "a second one over a text", since: 9, message: text("a"), action: "stop_generation" },
  { when: "one over chips alone", since: null, message: chip("library"), action: "reset" }
])("$when: $action", ({ since, message = [], action }) => {
  const stopGeneration = { isGenerating: true, canStop: true, msSinceLastEscape: since }
  expect(getChatInputEscapeAction({ ...FORM_DEFAULT_VALUES, message, stopGeneration })).toBe(action)
})
