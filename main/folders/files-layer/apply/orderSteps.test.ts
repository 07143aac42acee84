import { describe, expect, it } from "vitest"
import type { ChangeSetEntry } from "#shared/desktop/files-layer/ChangeSet.ts"
import { type ApplyStep, PHASES } from "./ApplyStep.ts"
import { createPathMap } from "./createPathMap.ts"
import { orderSteps } from "./orderSteps.ts"
import { sortByPriority } from "./sortByPriority.ts"

function aMove(from: string, path: string): ApplyStep {
  const entry: ChangeSetEntry = { type: "moved", kind: "file", from, path, replaces: false }
  return {
    entry,
    phase: PHASES.references,
    reads: from,
    movesAway: from,
    landsAt: path,
    changes: path,
    run: async () => {}
  }
}

/**
 * Has no `reads`, so `orderSteps` can never pick it for staging.
 */
function aRemoval(path: string, after?: ApplyStep): ApplyStep {
  const entry: ChangeSetEntry = { type: "file_deleted", path, size: 0 }
  const follows = after === undefined ? {} : { follows: [after] }
  return { entry, phase: PHASES.removals, movesAway: path, ...follows, run: async () => {} }
}

/** "a > b" for a move. */
function inWords(steps: readonly ApplyStep[]): readonly string[] {
  return steps.map(({ entry }) => ("from" in entry ? `${entry.from} > ${entry.path}` : entry.path))
}

/**
 * Gives /a > /temp/b and /temp/b > /b for a move from /a to /b. The second half drops `reads` and
 * `movesAway` and waits for the first through `follows` instead.
 */
function stageAtTemp(step: ApplyStep): readonly ApplyStep[] {
  const { from, path } = step.entry as Extract<ChangeSetEntry, { type: "moved" }>
  const away: ApplyStep = { ...aMove(from, `/temp${path}`), changes: "/temp" }
  const { reads: _, movesAway: __, ...home } = { ...aMove(`/temp${path}`, path), follows: [away] }
  return [away, home]
}

describe("orderSteps", () => {
  it("sends one of two files that swap names through a temporary name", () => {
    // Each move waits for the other to free its name. Once /a stands at /temp/b, /b can go to /a,
    // and only then is /b free for the last half.
    const steps = orderSteps({ steps: [aMove("/a", "/b"), aMove("/b", "/a")], stage: stageAtTemp })
    expect(inWords(steps)).toEqual(["/a > /temp/b", "/b > /a", "/temp/b > /b"])
  })

  it("refuses a cycle in which nothing is read", () => {
    const first = aRemoval("/a/x")
    // Its own `follows` is empty: that /a waits for /a/x has to come from the paths, and closes
    // the cycle.
    const second = { ...aRemoval("/a", first), follows: [] }
    const steps = [{ ...first, follows: [second] }, second]
    expect(() => orderSteps({ steps, stage: stageAtTemp })).toThrow(
      "The apply step can't order these changes."
    )
  })

  it("orders as many steps as a call may have", () => {
    const count = 10_000
    // A chain of names that moves on by one, while the folder is copied again and again.
    const moves = Array.from({ length: count }, (_, index) =>
      aMove(`/d/${index}`, `/d/${(index + 1) % count}`)
    )
    // Each copy reads the whole folder that each move changes, which would be 100 million pairs if
    // they were linked one by one.
    const copies = moves.map(({ entry, phase, run }, index) => ({
      entry,
      phase,
      reads: "/d",
      landsAt: `/copies/${index}`,
      run
    }))
    const steps = orderSteps({ steps: [...moves, ...copies], stage: stageAtTemp })
    // The moves form one ring, and staging a single one opens it: 10,001 moves and 10,000 copies.
    // Barriers are left out, as they are none of the steps handed in.
    expect(steps.filter(({ isBarrier }) => isBarrier !== true)).toHaveLength(2 * count + 1)
  })
})

it("sorts by priority among those that are free, and by how long they have been free", () => {
  // Each key lists the steps that wait for it. "late" gets free only after "first" has run, so
  // "next" has been free for longer and goes ahead.
  const graph = new Map([
    ["second phase", []],
    ["first", ["late"]],
    ["next", []],
    ["late", []]
  ])
  const sorted = sortByPriority(graph, (step) => (step === "second phase" ? 2 : 1))
  expect(sorted).toEqual(["first", "next", "late", "second phase"])
  expect(() =>
    sortByPriority(
      new Map([
        ["a", ["b"]],
        ["b", ["a"]]
      ]),
      () => 1
    )
  ).toThrow("A cycle is left in the graph.")
})

it("follows a folder that moves twice, and takes no neighbour along", () => {
  const paths = createPathMap()
  paths.record("/a", "/temp")
  paths.record("/temp", "/b")
  // /a/x/y becomes /temp/x/y and then /b/x/y, while /ab shares letters with /a but no folder.
  // `map` is handed over without its object, so it can't rely on `this`.
  expect(["/a/x/y", "/ab", "/c"].map(paths.map)).toEqual(["/b/x/y", "/ab", "/c"])
})
