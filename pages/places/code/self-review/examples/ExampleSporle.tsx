/*
 * Mounts the page within an example account, code service and navigation, with the runs held in
 * React state. Beginning a run puts it at the head of that state, and rating writes the feedback
 * into the finding, so the page redraws from new props alone.
 */
import { useState } from "react"
import type { SporleRun } from "#shared/desktop/self-review/rpc.ts"
import { SivoInternalToaster } from "../../../../base/design-system/index.ts"
import { ExampleAccount } from "../../../../service/account/examples/ExampleAccount.tsx"
import {
  ExampleCodeAccess,
  ExampleCodeService
} from "../../../../service/code-procedures/examples/ExampleCodeService.tsx"
import { ExampleNavigation } from "../../../../service/navigation/examples/ExampleNavigation.tsx"
import { SporlePage } from "../SporlePage.tsx"
import type { Sporle } from "../useSporle.ts"
import { aRun } from "./aFinding.ts"

export interface ExampleSporleProps {
  /** The newest first. Null: nobody has told of any yet. */
  readonly runs: readonly SporleRun[] | null
  /** What becomes of a rating. */
  readonly rating?: "saved" | "failed"
  readonly onMove?: (href: string) => void
}

/** The page with a desktop that begins runs, and never ends them. */
export function ExampleSporle({ runs: first, rating = "saved", onMove }: ExampleSporleProps) {
  // Made in the initializer, so that every render hands on the same service.
  const [service] = useState(() => new ExampleCodeService({}))
  // The prop is only the first value; a later change to it is not followed.
  const [runs, setRuns] = useState(first)
  // Null stays null and shows the page's skeleton, while an empty list is a state without runs.
  const sporle: Sporle = {
    state: runs && { runs },
    async startRun() {
      // Refuses while the newest run is unfinished. Null or an empty list passes, and the new run
      // is then the only one.
      if (runs?.[0]?.finishedAt === null) return "already_running"
      setRuns([aRun(30, { finishedAt: null, status: "collecting" }), ...(runs ?? [])])
      return "started"
    },
    async rateFinding({ runId, findingId, feedback }) {
      // Returns before the state is touched, so the button stays unpressed.
      if (rating === "failed") return rating
      const rate = (run: SporleRun): SporleRun => ({
        ...run,
        bottlenecks: run.bottlenecks.map((finding) =>
          finding.id === findingId ? { ...finding, feedback } : finding
        )
      })
      // Works from the latest state, so a run begun in the meantime is not lost. The run is
      // matched first, since example findings share an id by default.
      setRuns((now) => now && now.map((run) => (run.id === runId ? rate(run) : run)))
      return rating
    }
  }
  return (
    <ExampleAccount>
      <ExampleCodeAccess service={service}>
        <ExampleNavigation pathname="/code/self-review" onMove={onMove}>
          <div className="flex h-dvh flex-col bg-default">
            <SporlePage {...sporle} />
          </div>
          <SivoInternalToaster />
        </ExampleNavigation>
      </ExampleCodeAccess>
    </ExampleAccount>
  )
}
