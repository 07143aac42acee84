/*
 * Checks both directions of the recommended mark: it is taken out of the descriptions that are
 * shown, and put back into an answer typed without it.
 */
import { expect, it } from "vitest"
import type { ChunkOf } from "#shared/service/code/chunks.ts"
import { resolveTypedAnswers, withOwnDescriptions } from "./questionOptions.ts"

/**
 * The first option carries its mark three times: in its name, its description and its flag. The
 * second has no description, which tests that null keeps its place.
 */
const asking: ChunkOf<"task_callback"> = {
  type: "task_callback",
  callbackId: "c",
  callbackName: "ask_user_question",
  input: {
    questions: [
      {
        question: "How?",
        options: ["The small change (Recommended)", "The thorough one"],
        optionDescriptions: ["Recommended: one file changes", null],
        recommendedOptions: [true, false]
      }
    ]
  },
  result: { status: "pending" }
}

it("says once that an option is recommended", () => {
  expect(withOwnDescriptions(asking).input).toMatchObject({
    questions: [{ optionDescriptions: ["One file changes", null] }]
  })
})

// Words that match no option stay as they are, spaces included. A matching name gains its mark,
// unless `selected` is there, which leaves the answer alone.
it.each([
  { answer: " the words of the user ", meant: " the words of the user " },
  { answer: "The small change", meant: "The small change (Recommended)" },
  { answer: "The small change", selected: ["Other"], meant: "The small change" }
])("takes $answer for $meant", ({ meant, ...given }) => {
  const answer = { question: "How?", ...given }
  expect(resolveTypedAnswers({ answers: [answer], canceled: false }, asking)).toEqual({
    answers: [{ ...answer, answer: meant }],
    canceled: false
  })
})
