/*
 * Checks how questions from the assistant are tidied before they are shown, and how answers are
 * joined to them.
 */
import { expect, it } from "vitest"
import { normalizeAskUserQuestions } from "./normalizeAskUserQuestions.ts"
import { readQuestionAnswers } from "./readQuestionAnswers.ts"

it("takes the questions that ask something", () => {
  // The input may have any shape. The `null` and the empty question are dropped, as are the option
  // 7, which is no string, and the blank context. A context is trimmed, but the question keeps its
  // leading space. Options that are no list become an empty one.
  const questions = [
    null,
    { question: "" },
    { question: " Which room?", context: "  ", options: ["Cold", 7], prefill: "" },
    { question: "Since when?", context: " The log begins at 2. ", options: "2" }
  ]
  expect(normalizeAskUserQuestions(questions)).toEqual([
    { question: " Which room?", options: ["Cold"], prefill: "" },
    { question: "Since when?", context: "The log begins at 2.", options: [] }
  ])
  expect(normalizeAskUserQuestions("Which room?")).toEqual([])
})

it("puts each answer to its question", () => {
  const input = { questions: [{ question: "Which room?" }, { question: "Since when?" }] }
  // Only the first question is answered; the second must stay in the result, without an answer.
  const value = [{ question: "Which room?", answer: "Cold" }]
  expect(readQuestionAnswers(input, { status: "submitted", value })).toEqual([
    { question: "Which room?", answer: "Cold" },
    { question: "Since when?" }
  ])
})
