/*
 * Checks how a part of the history is chosen, merged, trimmed and paged, on states written as
 * short lines such as "q1 a2 q3". `entriesOf` turns a line into entries, `replicaOf` puts them
 * into a state, and `ids` reads the entry ids back for comparison. The number in a word serves
 * both as part of the id and as `createdAt`, so order and equal times can be read off the line.
 */
import { expect, it } from "vitest"
import { AppServerResponseError } from "../connection/failures.ts"
import { anEntry, aState } from "../fixtures/aState.ts"
import { replicaStateFromWire } from "../replica/replicaStateFromWire.ts"
import { keepEntryIdForReplacement } from "./keepEntryIdForReplacement.ts"
import { mergeSnapshotState } from "./mergeSnapshotState.ts"
import { oldestPinnedEntryId } from "./pinnedEntries.ts"
import { APP_SERVER_HISTORY_PAGE_SIZE, requestOlderHistoryPage } from "./requestOlderHistoryPage.ts"
import { trimReplicaHistory } from "./trimReplicaHistory.ts"
import { turnsWithinHistory } from "./turnsOfWindow.ts"
import { uniqueById } from "./uniqueById.ts"

/** "q3" is a question of the time 3, "a4" an answer; "?" after it: still written. */
const entriesOf = (line: string) =>
  line.split(" ").map((word) => {
    // "a4?" gives the kind "a", the time "4" and the mark "?", so its id is "a4" without the mark.
    // A word of another form makes the match null and the test throws here.
    const [, kind, time, open] = /^([qa])(\d+)(\??)$/.exec(word)!
    return anEntry(`${kind}${time}`, word, {
      role: kind === "q" ? "user" : "assistant",
      createdAt: Number(time),
      generationStatus: open ? "in_progress" : "completed"
    })
  })
/**
 * `fields` comes last, so a `history` given there would replace the entries of the line.
 */
const replicaOf = (line: string, fields: Parameters<typeof aState>[0] = {}) =>
  replicaStateFromWire(aState({ history: entriesOf(line), ...fields }))
const ids = ({ history }: ReturnType<typeof replicaOf>) => history.entries.map(({ id }) => id)

// In the first case a4 can still change, and q3 is the last question up to it that is later than
// its predecessor. In the third, q2 has the same time as a2, so no start is found and the first
// entry is taken.
it.each([
  { line: "q1 a2 q3 a4? q5", id: "q3", why: "whole turns stay together" },
  { line: "a1? q2 a3", id: "a1", why: "there is nothing before the first" },
  { line: "q1 a2 q2 a3?", id: "q1", why: "a question of the same time starts nothing" },
  { line: "q1 a2", id: undefined, why: "nothing can change" }
])("a part of $line begins at $id, as $why", ({ line, id }) => {
  expect(oldestPinnedEntryId(replicaOf(line))).toBe(id)
})

it("reaches back as far as what was shown, unless that was much", () => {
  const current = replicaOf("q1 a2 q3 a4")
  expect(keepEntryIdForReplacement(current, replicaOf("q1 a2 q3 a4 q5"))).toBe("q1")
  // q1 is missing from the replacement and nothing here can still change, so there is no entry to
  // reach back to.
  expect(keepEntryIdForReplacement(current, replicaOf("q3 a4 q5"))).toBeUndefined()
  expect(keepEntryIdForReplacement(current, replicaOf("q1", { session: { id: "s2" } }))).toBe(
    undefined
  )
})

// The old entries survive only in the first case, where q3 a4 recurs from the third place on. With
// "q1" first there is nothing older to keep, a9 differs from a4, and "q3" alone is shorter than
// the overlap of two.
it.each([
  { when: "the new one begins later", next: "q3 a4 q5", merged: "q1 a2 q3 a4 q5", cursor: "old" },
  { when: "both begin alike", next: "q1 a2 q3 a4 q5", merged: "q1 a2 q3 a4 q5", cursor: "new" },
  { when: "they part ways", next: "q3 a9 q10", merged: "q3 a9 q10", cursor: "new" },
  { when: "the new one ends earlier", next: "q3", merged: "q3", cursor: "new" }
])("lays a new state over the old one when $when", ({ next, merged, cursor }) => {
  const previous = replicaOf("q1 a2 q3 a4", { historyBeforeCursor: "old" })
  const state = mergeSnapshotState(previous, replicaOf(next, { historyBeforeCursor: "new" }))
  expect(ids(state).join(" ")).toBe(merged)
  expect(state.history.cursor.before).toBe(cursor)
})

it("lets go of old turns, but of nothing that can change", () => {
  // 400 pairs make 800 entries, above the limit of 600 at which trimming sets in. The cut falls at
  // index 600, which is q601, and leaves 200.
  const pairs = Array.from(
    { length: 2 * APP_SERVER_HISTORY_PAGE_SIZE },
    (_, place) => 2 * place + 1
  )
  const line = pairs.map((time) => `q${time} a${time + 1}`).join(" ")
  const trimmed = trimReplicaHistory(replicaOf(line))
  expect(trimmed.history.entries).toHaveLength(APP_SERVER_HISTORY_PAGE_SIZE)
  expect(trimmed.history.cursor.before).toBe(ids(trimmed)[0])
  // An open a20 at index 19 pulls the cut back from 600 to the question that starts its turn.
  expect(ids(trimReplicaHistory(replicaOf(line.replace("a20 ", "a20? "))))[0]).toBe("q19")
})

const turn = (id: string, startedAt: number, inputEntryId = "gone") => ({
  id,
  startedAt,
  inputEntryId,
  status: "completed" as const
})

it("keeps the turns that its entries belong to", () => {
  // t1 starts before q5 and has no entry here, so it goes. t2 starts early too but stays through
  // its input entry a6, and t3 stays because it starts at the very time of q5.
  const turns = [turn("t1", 1), turn("t2", 2, "a6"), turn("t3", 5)]
  const state = replicaOf("q5 a6", { historyBeforeCursor: "older", turns })
  expect(turnsWithinHistory(state).map(({ id }) => id)).toEqual(["t2", "t3"])
  const whole = { ...state, history: { ...state.history, cursor: { before: null } } }
  // Without a cursor nothing older exists, so the same array must come back, not a copy.
  expect(turnsWithinHistory(whole)).toBe(whole.turns)
})

it("keeps each id at its first place with its last value", () => {
  // The two items without an id both stay: a missing id does not count as a duplicate.
  const items = [{ id: "a", is: "old" }, { id: "b" }, { id: "a", is: "new" }, {}, {}]
  expect(uniqueById(items)).toEqual([{ id: "a", is: "new" }, { id: "b" }, {}, {}])
})

/**
 * Being async, it rejects rather than throws, as a refused request would.
 */
const requestParsed = async () => {
  throw new AppServerResponseError("stale_cursor", "Gone")
}

it("tells when the place in the history is gone", async () => {
  const connection = { requestParsed } as never
  await expect(requestOlderHistoryPage(connection, "s1", "c1")).rejects.toMatchObject({
    name: "StaleHistoryCursorError",
    cursor: "c1"
  })
})
