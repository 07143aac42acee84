/*
 * Checks where notices end up in the history and what is read from them. The first cases lay them
 * in by time, move the lines of tools beside their tools, and move lines about the agent behind
 * the question of their turn. The others cover the chunks of hook lines and goals, and the display
 * turn that a goal notice is shown in.
 */
import { expect, it } from "vitest"
import { anEntry } from "../../fixtures/aState.ts"
import { aNotice, anEffect } from "../../fixtures/entries.ts"
import { deepFreeze } from "../../replica/deepFreeze.ts"
import type { Entry } from "../Entry.ts"
import { goalNotice, resolveGoalNoticeDisplayTurnId } from "./goalNotice.ts"
import { hookLineChunks } from "./hookLines.ts"
import {
  withAgentHookLinesInTheirTurn,
  withHookNotices,
  withToolHookLinesBesideTheirTools
} from "./orderedHistoryEntries.ts"

/**
 * Has neither a status nor a tool call id, so it counts as a line about the agent.
 */
const line = { hookName: "lint", content: "fine" }
const at = (createdAt: number) => ({ createdAt })
const question = (id: string, createdAt: number, turnId?: string) =>
  anEntry(id, id, { role: "user", createdAt, ...(turnId !== undefined && { turnId }) })
const ids = (entries: readonly Entry[]) => entries.map(({ id }) => id).join(" ")

const history = [anEntry("a1", "", at(10)), question("q2", 20), anEntry("a2", "", at(30))]
// The entries stand at 10, 20 and 30. A notice of 15 would fall right before the question of 20
// and is laid behind it instead. Two of 25 keep the order in which they were given. One of 5 comes
// first when the window holds the whole history, and is left out when there is older history.
it.each([
  { when: "newer than all", notices: [aNotice("n", line, at(40))], order: "a1 q2 a2 n" },
  { when: "right before a question", notices: [aNotice("n", line, at(15))], order: "a1 q2 n a2" },
  {
    when: "of one time",
    notices: [aNotice("n", line, at(25)), aNotice("m", line, at(25))],
    order: "a1 q2 n m a2"
  },
  { when: "older than the window", notices: [aNotice("n", line, at(5))], order: "n a1 q2 a2" },
  {
    when: "of what the window does not show",
    notices: [aNotice("n", line, at(5))],
    hasOlder: true,
    order: "a1 q2 a2"
  }
])("lays notices $when among the entries", ({ notices, hasOlder = false, order }) => {
  expect(ids(withHookNotices(history, notices, hasOlder))).toBe(order)
})

it("puts the lines of a tool beside it, unless a message stands between", () => {
  const tool = { ...line, toolCallId: "call of t" }
  // b1 and b2 move past x to stand right before t, in their old order, and "after" moves from
  // behind y to right behind t. "late" names the same tool but stays, since the message m lies
  // between.
  const entries = [
    aNotice("b1", { ...tool, scope: "pre_tool" }),
    aNotice("b2", { ...tool, scope: "pre_tool" }),
    anEffect("x", "shell"),
    anEffect("t", "shell"),
    anEffect("y", "shell"),
    aNotice("after", tool),
    anEntry("m", ""),
    aNotice("late", tool)
  ]
  expect(ids(withToolHookLinesBesideTheirTools(entries))).toBe("x b1 b2 t after y m late")
  // Only x, t and y are left. With no line to move, the very same array comes back.
  const others = entries.slice(2, 5)
  expect(withToolHookLinesBesideTheirTools(others)).toBe(others)
})

it("puts a line about the agent after the question of its turn", () => {
  const own = aNotice("own", line, { turnId: "t1" })
  const other = aNotice("other", line, { turnId: "t0" })
  const plain = aNotice("plain", { kind: "goal" })
  // "own" moves behind q, the question of t1. "other" names t0, which has no question here, and
  // "plain" is no hook line, so both stay.
  const entries = [other, own, plain, question("q", 1000, "t1"), anEntry("a", "")]
  expect(ids(withAgentHookLinesInTheirTurn(entries))).toBe("other plain q own a")
})

it("warns where a hook does not say how it went", () => {
  expect(hookLineChunks(aNotice("n", line))).toEqual([
    { type: "hook", hookId: "n", hookName: "lint", status: "warning", content: "fine" }
  ])
  expect(hookLineChunks(aNotice("n", { kind: "goal" }))).toEqual([])
})

/**
 * The message "?" differs from the notice's own, so the test can tell which of them gets into the
 * chunk.
 */
const goal = { kind: "goal", goalId: "g", turnId: "t1", event: "continued", message: "?", spent: 3 }
it("tells what happened to the goal, in the notice's own words", () => {
  // Frozen so that the result is kept: the comparison by identity below would fail for a notice
  // that can still change.
  const notice = deepFreeze(aNotice("Going on", goal))
  expect(goalNotice(notice)).toEqual({
    chunk: {
      type: "goal_notice",
      noticeId: "Going on",
      message: "Going on",
      event: "continued",
      spent: 3
    },
    setInTurnId: "t1"
  })
  expect(goalNotice(notice)).toBe(goalNotice(notice))
  // A detail with the right kind but without the other fields is no goal notice.
  expect(goalNotice(aNotice("n", { kind: "goal" }))).toBeUndefined()
})

it.each([
  { turnId: "t1", event: "continued", shown: "first" },
  { turnId: "t1", event: "complete", shown: "last" },
  { turnId: "t9", event: "complete", shown: "current" },
  { turnId: undefined, event: "continued", shown: "of t1" }
])("shows $event of turn $turnId in the $shown part", ({ turnId, event, shown }) => {
  // The detail names t1 in each case; what varies is the turn of the entry itself. t9 is in
  // neither map and falls back to "current". Without a turn, the search runs back from place 1 and
  // finds the question of t1.
  const entry = aNotice("n", { ...goal, event }, turnId === undefined ? {} : { turnId })
  const displayTurns = {
    entries: [{ entry: question("q", 1, "t1"), displayTurnId: "of t1" }],
    firstDisplayTurnIdsByAppServerTurn: new Map([["t1", "first"]]),
    displayTurnIdsByAppServerTurn: new Map([["t1", "last"]])
  }
  const notice = goalNotice(entry)!
  expect(resolveGoalNoticeDisplayTurnId(displayTurns, 1, entry, notice, "current")).toBe(shown)
})
