/*
 * Checks which messages count as shown and that a running answer is found only among those. The
 * cases share one set of two turns and alter spread copies of it, so no case affects another.
 */
import { expect, it } from "vitest"
import { getMessagesActiveBranch, hasRunningAnswer } from "./activeBranch.ts"
import type { ChatMessage } from "./ChatMessage.ts"
import { aMessage, someTurns } from "./fixtures/aMessage.ts"

const [question0, answer0, question1, answer1] = someTurns(2) as [
  ChatMessage,
  ChatMessage,
  ChatMessage,
  ChatMessage
]
const branchOf = (messages: ChatMessage[]) => getMessagesActiveBranch(messages).map(({ id }) => id)

// A dropped message takes its followers along: with `parentVersion` 2, question 1 does not match
// answer 0, and answer 1 is then compared with answer 0 too. Of two answers to one question, the
// earlier in the input wins, since the sort is stable.
it.each([
  {
    when: "all follow each other, in any order",
    messages: [answer1, question1, answer0, question0],
    branch: ["question 0", "answer 0", "question 1", "answer 1"]
  },
  {
    when: "a message follows a version that is not shown, and others follow it",
    messages: [question0, answer0, { ...question1, parentVersion: 2 }, answer1],
    branch: ["question 0", "answer 0"]
  },
  {
    when: "two answers follow one question",
    messages: [question0, answer0, { ...answer0, id: "other answer" }],
    branch: ["question 0", "answer 0"]
  },
  {
    when: "a version is inactive",
    messages: [
      { ...question0, status: "inactive" as const },
      { ...question0, version: 2 }
    ],
    branch: ["question 0"]
  },
  { when: "there are none", messages: [], branch: [] }
])("takes what is shown when $when", ({ messages, branch }) => {
  expect(branchOf(messages)).toEqual(branch)
})

it("finds a running answer only where it is shown", () => {
  const running = { ...answer1, generationStatus: "in-progress" as const }
  expect(hasRunningAnswer({ items: [question0, answer0, question1, running] })).toBe(true)
  // The page with the later turn stands first, so this passes only if the joined items are sorted
  // by turn.
  expect(
    hasRunningAnswer({ pages: [{ items: [question1, running] }, { items: [question0, answer0] }] })
  ).toBe(true)
  const hidden = aMessage({ ...running, status: "inactive" })
  expect(hasRunningAnswer({ items: [question0, answer0, question1, hidden] })).toBe(false)
})
