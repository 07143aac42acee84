/*
 * Checks that a question beyond the end of the submitted answers is still listed, only without an
 * answer.
 */
import { expect, it } from "vitest"
import { readQuestionAnswers } from "./readQuestionAnswers.ts"

it("puts each answer to its question", () => {
  const input = { questions: [{ question: "Which room?" }, { question: "Since when?" }] }
  const value = [{ question: "Which room?", answer: "Cold" }]
  // `toEqual` ignores keys that are undefined, so the second pair matches though it carries
  // `answer: undefined`.
  expect(readQuestionAnswers(input, { status: "submitted", value })).toEqual([
    { question: "Which room?", answer: "Cold" },
    { question: "Since when?" }
  ])
})
