/*
 * Checks how sessions are arranged, filed and deleted by who started whom. Whole trees are written
 * as short strings and the results are turned back into strings, so a case reads as input and
 * output. Circles, starters that are not listed and very long chains come up on purpose, because
 * stored links may hold any of them.
 */
import { expect, it } from "vitest"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import { aSession } from "../session-records/caches/examples/aSession.ts"
import { sessionsStartedUnderPins } from "./trees/sessionsStartedUnderPins.ts"
import {
  groupStartedSessionRows,
  orderStartedSessionsUnderStarters
} from "./trees/startedSessionRows.ts"
import { deepestFirst, startedSessionsDeletedWith } from "./trees/startedSessionsDeletedWith.ts"

/** "b<a" was started by a. */
const sessions = (text: string, fields: Partial<CodeSession> = {}): readonly CodeSession[] =>
  text.split(" ").map((word) => {
    // "b<a" splits into the id b and the starter a; a bare "a" leaves the starter undefined, and
    // the field is then left out.
    const [id = "", startedBySessionId] = word.split("<")
    return aSession({ id, ...(startedBySessionId && { startedBySessionId }), ...fields })
  })
const idsOf = (list: readonly { readonly id: string }[]): string =>
  list.map(({ id }) => id).join("")

// In "c<b x b<a a", c leads up to a, so the tree of a takes the place of c, before x. In the
// circle the smallest id, a, becomes the top.
it.each([
  { when: "in order", list: "a b<a c", groups: "a(b) c" },
  { when: "with the latest of a tree first", list: "c<b x b<a a", groups: "a(bc) x" },
  { when: "without a starter that is not listed", list: "b<gone c<b", groups: "b(c)" },
  { when: "in a circle", list: "c<b a<c b<a x<b", groups: "a(bcx)" },
  { when: "that began itself", list: "a<a b", groups: "a b" }
])("shows sessions under their starters $when", ({ list, groups }) => {
  const rows = orderStartedSessionsUnderStarters(sessions(list))
  const shown = groupStartedSessionRows(rows).map(({ session, started }) => {
    expect(started.map(({ branch }) => branch)).toEqual(
      started.map((_, index) => (index === started.length - 1 ? "last" : "middle"))
    )
    return started.length > 0
      ? `${session.id}(${idsOf(started.map((row) => row.session))})`
      : session.id
  })
  expect(shown.join(" ")).toBe(groups)
})

// Sessions keep the order of the list within a pin, hence "cb" although b stands between c and p.
it.each([
  { when: "directly and through others", pinned: "p q", list: "c<b b<p d<q e", filed: "p:cb q:d" },
  { when: "but a pinned one", pinned: "p q", list: "q<p c<q", filed: "q:c" },
  { when: "unless one between is not listed", pinned: "p", list: "c<gone", filed: "" },
  { when: "and no circle", pinned: "p", list: "a<b b<a c<a d<p", filed: "p:d" }
])("files what pinned sessions have started, $when", ({ pinned, list, filed }) => {
  const trees = sessionsStartedUnderPins(sessions(pinned), sessions(list))
  expect([...trees].map(([id, tree]) => `${id}:${idsOf(tree)}`).join(" ")).toBe(filed)
})

it("deletes a session with what came of it, and leaves what came of others", () => {
  const started = [
    ...sessions("e<d d<c b<s c<b g<f i<h"),
    ...sessions("f<s", { pinnedAt: "2026-05-04T10:00:00.000Z" }),
    ...sessions("h<s", { projectId: "another" }),
    ...sessions("x<y y<x")
  ]
  // f is pinned and h is in another project, so both stay and keep g and i. x and y came of each
  // other, not of s.
  const deleted = startedSessionsDeletedWith("s", "p", started)
  expect(idsOf(deleted)).toBe("edbc")
  expect(deepestFirst("s", deleted).map(idsOf)).toEqual(["e", "d", "c", "b"])
  // b lies below a and goes first. z, whose starter is not in the list, and the circle of x and y
  // go last with a.
  expect(deepestFirst("s", sessions("a<s b<a x<y y<x z<gone")).map(idsOf)).toEqual(["b", "axyz"])
})

it("ends a chain of 50,000 sessions", () => {
  // Each session was started by the next, and the last by 50000, which is not in the chain.
  // Following such a chain by recursion could exhaust the call stack.
  const chain = Array.from({ length: 50_000 }, (_, i) =>
    aSession({ id: `${i}`, startedBySessionId: `${i + 1}` })
  )
  expect(groupStartedSessionRows(orderStartedSessionsUnderStarters(chain))).toHaveLength(1)
  expect(sessionsStartedUnderPins([{ id: "50000" }], chain).get("50000")).toHaveLength(50_000)
})
