/*
 * Runs the session-record functions on small hand-made messages, sessions and chunks, with no
 * service or page behind them. The merge tests put in several copies of one thing and look at
 * which copy is left and where it stands. The others check the choice of the active turn, the text
 * read from chunks and the handling of recommendation marks. One optimistic message is built at
 * the top level and shared by several tests, so nothing may change it in place.
 */
import { expect, it } from "vitest"
import type { ContentChunk } from "#shared/service/code/chunks.ts"
import {
  createAssistantMessageIdempotencyKey,
  getOptimisticSessionId,
  makeProjectedMessageId
} from "./messageIds.ts"
import {
  dropLiveMessagesResolvedByHistory,
  getActiveTurn,
  mergeAndDedupeMessages
} from "./messageOrder.ts"
import { getTextFromContentChunks } from "./messageText.ts"
import { createOptimisticUserMessage } from "./optimisticMessage.ts"
import {
  resolveAskUserQuestionOptionAnswer,
  stripRecommendedOptionDescription
} from "./recommendedOptions.ts"
import type { SessionMessage } from "./SessionMessage.ts"
import { createOptimisticSession, mergeAndDedupeSessions } from "./sessionRecords.ts"

const aMessage = (fields: Partial<SessionMessage>): SessionMessage => ({
  id: "m",
  sessionId: "s",
  role: "user",
  turn: 0,
  status: "complete",
  contentChunks: [],
  ...fields
})
/**
 * Puts each item first in turn, before every ordering of the rest. Three copies give 3 × 2 = 6
 * orders; a list of one or none gives just a copy of itself.
 */
const permutations = <Item>(items: readonly Item[]): Item[][] =>
  items.length < 2
    ? [[...items]]
    : items.flatMap((item, place) =>
        permutations(items.toSpliced(place, 1)).map((rest) => [item].concat(rest))
      )

/**
 * The known turn 3 puts this message in turn 4, while the other copies in the first case carry
 * turn 7. Only the key "k" ties them together.
 */
const sent = createOptimisticUserMessage("k", "s", [{ type: "text", text: "Hi" }], [{ turn: 3 }])
it.each([
  {
    of: "a sent message",
    copies: [
      sent,
      aMessage({ id: "live", idempotencyKey: "k", turn: 7 }),
      aMessage({ id: "stored", idempotencyKey: "k", turn: 7 })
    ]
  },
  {
    of: "an awaited answer",
    copies: [
      aMessage({
        id: makeProjectedMessageId({ role: "assistant", turn: 7 }),
        idempotencyKey: createAssistantMessageIdempotencyKey("s", 7),
        role: "assistant",
        turn: 7
      }),
      aMessage({ id: "live", role: "assistant", turn: 7 }),
      aMessage({ id: "stored", idempotencyKey: "x", role: "assistant", turn: 7 })
    ]
  },
  {
    of: "a question that another program has asked",
    copies: [
      aMessage({ id: makeProjectedMessageId({ role: "user", turn: 7 }), turn: 7 }),
      aMessage({ id: "stored", turn: 7 })
    ]
  }
])("keeps one copy of $of, in whatever order they come", ({ copies }) => {
  // Turn 3 lies below the 4 and the 7 of the copies, so this message must come first in every
  // order.
  const before = aMessage({ id: "before", turn: 3 })
  for (const order of permutations(copies)) {
    const merged = mergeAndDedupeMessages([before, ...order])
    // The copy that comes last in the input wins, whichever it is, so the expected id changes with
    // the order.
    expect(merged.map(({ id }) => id)).toEqual(["before", order.at(-1)!.id])
  }
})

it("keeps apart what was said while a turn ran", () => {
  const question = aMessage({ id: "q", turn: 7 })
  // These share role and turn with the question and differ from it by their source, so a merge
  // that went by role and turn alone would leave one message instead of three.
  const steers = ["a", "b"].map((id) => aMessage({ id, turn: 7, source: "turn_steer" }))
  expect(mergeAndDedupeMessages([question, ...steers])).toHaveLength(3)
})

it("moves an own message out of a turn that is taken", () => {
  // The known turn 4 gives the own message turn 5, which the other two messages also hold. The
  // merge has to move it on to 6, behind both.
  const own = createOptimisticUserMessage("k", "s", [], [aMessage({ turn: 4 })])
  const others = [aMessage({ id: "a", turn: 5 }), aMessage({ id: "b", role: "assistant", turn: 5 })]
  const merged = mergeAndDedupeMessages([own, ...others])
  expect(merged.map(({ id, turn }) => [id, turn])).toEqual([
    ["a", 5],
    ["b", 5],
    [own.id, 6]
  ])
})

it("drops a projected answer once the history has it", () => {
  const projected = aMessage({
    id: makeProjectedMessageId({ role: "assistant", turn: 2 }),
    role: "assistant",
    turn: 2
  })
  const stored = aMessage({ id: "stored", role: "assistant", turn: 2 })
  // The user message of turn 4 has no counterpart in the history, so it stays as the same live
  // message while the projected answer of turn 2 goes.
  expect(dropLiveMessagesResolvedByHistory([stored], [projected, sent])).toEqual([sent])
  expect(dropLiveMessagesResolvedByHistory([], [projected])).toEqual([projected])
})

it.each([
  { status: "running", hasPendingTaskCallback: false, turn: 4 },
  { status: "waiting", hasPendingTaskCallback: false, turn: null },
  { status: "waiting", hasPendingTaskCallback: true, turn: 4 },
  { status: "idle", hasPendingTaskCallback: true, turn: null }
])("works on turn $turn when $status", ({ status, turn, ...options }) => {
  // Both messages stand in turn 4, so the expected result is either 4 or null. A pending task
  // callback makes "waiting" count as active, but does not do so for "idle".
  const messages = [aMessage({ turn: 4 }), sent]
  expect(getActiveTurn({ status, messages }, options)).toBe(turn)
})

it("meets the service's copy of a session at the place of the page's own", () => {
  const own = createOptimisticSession("p", "k", "local")
  expect(own.id).toBe(getOptimisticSessionId("k"))
  const other = { ...own, id: "other", idempotencyKey: "o" }
  // A new id with the same key "k" is what ties this copy to the page's own. It takes index 0,
  // ahead of the other session, although it comes last in the input.
  const confirmed = { ...own, id: "s1" }
  expect(mergeAndDedupeSessions([own, other, confirmed])).toEqual([confirmed, other])
  const first = mergeAndDedupeSessions([own, other, confirmed], { pickWinner: "first" })
  expect(first).toEqual([own, other])
})

const text = (words: string): ContentChunk => ({ type: "text", text: words })
const mention: ContentChunk = { type: "plugin_mention", name: "figures", displayName: "Figures" }
/**
 * Neither text nor a mention, so it adds no words and must not break the link between the chunks
 * on its two sides.
 */
const call = { type: "compaction", id: "c", status: "running" } as unknown as ContentChunk
it.each([
  { chunks: [text("a"), text("b")], words: "ab" },
  { chunks: [text("a"), mention, text("b")], words: "a @Figures b" },
  { chunks: [text("a"), call, text("b")], words: "ab" },
  { chunks: [mention, call, text("b")], words: "@Figures b" }
])("reads $words", ({ chunks, words }) => {
  expect(getTextFromContentChunks(chunks)).toBe(words)
})

/**
 * "Yes" equals the first label once its mark is stripped, so the full label comes back. " No " is
 * an option as it stands when trimmed, and is returned with its blanks, as is an answer that fits
 * nothing.
 */
const question = { options: ["Yes (recommended)", "No"], recommendedOptions: [true, false] }
it.each([
  { answer: " Yes ", meant: "Yes (recommended)" },
  { answer: " No ", meant: " No " },
  { answer: "Maybe", meant: "Maybe" }
])("takes the answer $answer for $meant", ({ answer, meant }) => {
  expect(resolveAskUserQuestionOptionAnswer(question, answer)).toBe(meant)
})

// Only a mark taken from the front leads to a new capital: "use the index (Recommended)" keeps its
// small u. "Recommended approach" has no separator after the word, so nothing is stripped from it.
it.each([
  ["Recommended: keep the cache", "Keep the cache"],
  ["Keep the cache (recommended).", "Keep the cache"],
  ["(recommended): use the index", "Use the index"],
  ["use the index (Recommended)", "use the index"],
  ["Recommended approach", "Recommended approach"],
  ["(Recommended)", undefined],
  ["recommended.", undefined]
])("shows the description %s as %s", (description, shown) => {
  expect(stripRecommendedOptionDescription(description)).toBe(shown)
})
