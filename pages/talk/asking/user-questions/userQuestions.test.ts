/*
 * Checks how answers are recorded, packed for the assistant and kept as drafts, without drawing
 * anything. Two questions serve all cases: room takes one option, days takes several. Drafts live
 * in a plain array where a store is needed.
 */
import { expect, it } from "vitest"
import { emptyProgress } from "../../composer/index.ts"
import { answerCurrentQuestion, pickOption } from "./answerCurrentQuestion.ts"
import { buildAnswerPayload, getQuestionAnswerType, readAnswers } from "./answerPayload.ts"
import {
  getAnswerShown,
  getAskUserQuestionDraftFor,
  makeAskUserQuestionDraft,
  type AskUserQuestionDraft
} from "./AskUserQuestionDraft.ts"
import type { PendingQuestion } from "./PendingQuestion.ts"
import { useAskUserQuestion } from "./useAskUserQuestion.ts"

const room = { question: "Which room?", options: ["Cold", "Hall"] }
const days = { question: "Which days?", options: ["Monday", "Tuesday"], multiSelect: true }
const pending: PendingQuestion = { callbackId: "1", questions: [room, days] }
const text = (content: string) => [{ type: "text" as const, content }]

it.each([
  { answer: "Cold", record: { answer: "Cold", selected: ["Cold"] } },
  { answer: "The new one", record: { answer: "The new one" } },
  {
    answer: ["Hall", "Cold"],
    record: { answer: "Hall, Cold", selected: ["Hall", "Cold"] }
  }
])("tells the assistant what was answered: $answer", ({ answer, record }) => {
  expect(buildAnswerPayload(room, answer)).toEqual({ question: room.question, ...record })
})

// Own words outweigh all else: "At night" is no option of days, so the third case is "typed"
// although "Monday" was picked beside it.
it.each([
  { answers: ["Cold", ["Monday"]], type: "multi_select" },
  { answers: ["The new one", ["Monday"]], type: "typed" },
  { answers: ["Cold", ["Monday", "At night"]], type: "typed" }
])("knows how the questions were answered: $answers", ({ answers, type }) => {
  expect(getQuestionAnswerType(pending, answers)).toBe(type)
})

it("calls it an option where only one could be picked", () => {
  expect(getQuestionAnswerType({ callbackId: "1", questions: [room] }, ["Cold"])).toBe("option")
})

it("keeps a draft only for the questions that it was made for", () => {
  // An empty text and null hold no words, and the third entry lies beyond the two questions.
  // Nothing is left, so the field is omitted.
  const draft = makeAskUserQuestionDraft(pending, emptyProgress(2), [[], null, text("too many")])
  expect(draft).not.toHaveProperty("typed")
  // Compares by identity: a fitting draft comes back as the same object.
  const isFor = (other: Partial<PendingQuestion>) =>
    getAskUserQuestionDraftFor(draft, { ...pending, ...other }) === draft
  expect(isFor({})).toBe(true)
  expect(isFor({ callbackId: "2" })).toBe(false)
  expect(isFor({ questions: [room] })).toBe(false)
  expect(isFor({ questions: [room, { ...days, question: "When?" }] })).toBe(false)
})

it("saves what is typed, and nothing when an answer is only shown", () => {
  // The last entry stands for the stored draft, so the length also tells whether anything was
  // saved.
  const saved: AskUserQuestionDraft[] = []
  const progress = { ...emptyProgress(2), answers: ["The new one", null] }
  const { handleComposerChange, clearTypedAnswer } = useAskUserQuestion(
    pending,
    () => ({ callbackId: "1", progress }),
    { readDraft: () => saved.at(-1) ?? null, saveDraft: (draft) => void saved.push(draft) }
  )
  expect(getAnswerShown(pending, null, progress)).toEqual(text("The new one"))
  // The same words as the recorded answer, as when the composer is filled by the code. Clearing
  // then finds no draft, so nothing is saved either time.
  handleComposerChange(text("The new one"))
  clearTypedAnswer(0)
  expect(saved).toEqual([])
  handleComposerChange(text("The old one"))
  expect(saved.at(-1)?.typed).toEqual([text("The old one"), null])
  // By now "The old one" is what is shown, so emptying the composer is a change and is saved, with
  // no typed words left.
  handleComposerChange([])
  expect(saved.at(-1)).not.toHaveProperty("typed")
})

it("takes picked options and own words together where several answers fit", () => {
  const first = pickOption(pending, emptyProgress(2), "Cold")
  expect(first.currentIndex).toBe(1)
  // The order of picking is kept, not that of the options: "Tuesday" stays before "Monday", and
  // the typed words come last.
  const picked = pickOption(pending, pickOption(pending, first, "Tuesday"), "Monday")
  const complete = answerCurrentQuestion(pending, picked, "any night")
  expect(readAnswers(pending, complete!)).toEqual(["Cold", ["Tuesday", "Monday", "any night"]])
  // At days with nothing picked and nothing typed there is no answer to record.
  expect(answerCurrentQuestion(pending, first, "")).toBe(null)
  // Taking the last option back leaves the question open again.
  const single = pickOption(pending, answerCurrentQuestion(pending, picked, "")!, "Monday")
  // Without "Monday" only "Tuesday" was left. Taking that back gives an empty answer, which
  // pickOption turns into null.
  expect(pickOption(pending, single, "Tuesday").answers).toEqual(["Cold", null])
})
