/*
 * Checks the states of builds as plain values, without a page: strings take the place of elements,
 * since buildStates uses its targets only as map keys. One table looks at a shape after step 1,
 * and a last test at the moment of a jump.
 */
import { expect, it } from "vitest"
import type { SlideBuild } from "#engines/presentation/index.ts"
import { buildStates } from "./buildStates.ts"
import { behaviourProgress } from "./emphasis.ts"

/**
 * Without changes this build belongs to step 1 and so counts as played below; a step of 2 makes it
 * one that is still to come.
 */
const aBuild = (build: Partial<SlideBuild>): SlideBuild => ({
  step: 1,
  delayMs: 0,
  durationMs: 500,
  presetClass: "entrance",
  target: { kind: "shape", nodeId: "2" },
  effect: { kind: "fade" },
  ...build
})
type Behaviour = NonNullable<SlideBuild["emphasis"]>["behaviours"][number]
const behaviour = (change: Behaviour["change"], more: Partial<Behaviour> = {}): Behaviour => ({
  change,
  delayMs: 0,
  durationMs: 400,
  repeat: 1,
  autoReverse: false,
  ...more
})
const emphasised = (autoReverse: boolean, ...behaviours: Behaviour[]) =>
  aBuild({ presetClass: "emphasis", emphasis: { behaviours, repeat: 1, autoReverse } })
const grow = behaviour({ kind: "scale", x: 1.5, y: 1.5 })
const path = aBuild({
  presetClass: "path",
  path: {
    editMode: "fixed",
    commands: [
      { kind: "move", x: 0, y: 0 },
      { kind: "line", x: 0.25, y: 0.5 }
    ]
  }
})

// Opacities that overlap replace each other rather than multiply: 0.2 and then 0.6 leave 0.6, not
// 0.12.
it.each([
  { when: "it enters later", build: aBuild({ step: 2 }), is: { visible: false } },
  { when: "it has entered", build: aBuild({}), is: { visible: true } },
  {
    when: "it leaves later",
    build: aBuild({ step: 2, presetClass: "exit" }),
    is: { visible: true }
  },
  { when: "it has left", build: aBuild({ presetClass: "exit" }), is: { visible: false } },
  { when: "it has grown", build: emphasised(false, grow), is: { scaleX: 1.5, scaleY: 1.5 } },
  { when: "it has grown and shrunk", build: emphasised(true, grow), is: { scaleX: 1, scaleY: 1 } },
  {
    when: "it faded twice at once",
    build: emphasised(
      false,
      behaviour({ kind: "opacity", opacity: 0.2 }),
      behaviour({ kind: "opacity", opacity: 0.6 })
    ),
    is: { opacity: 0.6 }
  },
  { when: "it has moved", build: path, is: { x: 0.25, y: 0.5 } }
])("a shape after the first step, when $when", ({ build, is }) => {
  const states = buildStates([{ build, targets: ["shape"] }], ({ step }) => step <= 1)
  // Only the fields a case lists are compared; the others may have any value.
  expect(states.get("shape")).toMatchObject(is)
})

it("jumps at the moment of a change without duration", () => {
  const jump = behaviour({ kind: "rotate", degrees: 90 }, { delayMs: 500, durationMs: 0 })
  // At 500 ms the change is both still to come and done; the side decides which.
  expect([
    behaviourProgress(jump, 499, "after"),
    behaviourProgress(jump, 500, "before"),
    behaviourProgress(jump, 500, "after")
  ]).toEqual([0, 0, 1])
})
