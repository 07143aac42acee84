/*
 * Lists the self-review page in the states it can be looked at in, from a single run to a failed
 * one. An example is made by page from a list of runs, where null is the loading case.
 */
import { useState } from "react"
import type { SporleRun } from "#shared/desktop/self-review/rpc.ts"
import type { GallerySection } from "../../../base/design-system/gallery/GallerySection.ts"
import { answerService } from "../../../service/account/examples/answerService.ts"
import { aSession } from "../../../service/account/examples/aSession.ts"
import { aFinding, aRun } from "./examples/aFinding.ts"
import { ExampleSporle } from "./examples/ExampleSporle.tsx"

const page = (runs: readonly SporleRun[] | null) => ({
  Example: function Example() {
    // The initializer runs during this render, before ExampleSporle renders for the first time. An
    // effect would set the answer only after that.
    useState(() => answerService({ "user.session": () => aSession() }))
    return <ExampleSporle runs={runs} />
  },
  frameHeight: 620
})

/**
 * 111 letters without a place to break, to show how title and summary wrap.
 */
const longWord = "Kaltwasserspeicherreinigungsprotokoll".repeat(3)
const findings = [
  aFinding({ id: "again", title: "The same is asked for again", layer: "interaction" }),
  aFinding({ severity: "high", feedback: "helpful" }),
  aFinding({ id: "long", title: longWord, summary: longWord, severity: "low", project: null })
]
/**
 * Counts down: runs(3) calls aRun with 3, 2 and 1.
 */
const runs = (count: number): readonly SporleRun[] =>
  Array.from({ length: count }, (_, place) => aRun(count - place, { bottlenecks: findings }))

export default {
  title: "Self-review",
  examples: {
    "One run": page(runs(1)),
    "Six runs": page(runs(6)),
    "Seven runs": page(runs(7)),
    Running: page([aRun(13, { finishedAt: null, status: "reviewing" }), ...runs(11)]),
    Failed: page([aRun(2, { status: "failed", failure: "no_sessions", sessionsRead: null })]),
    Empty: page([]),
    Loading: page(null)
  }
} satisfies GallerySection
