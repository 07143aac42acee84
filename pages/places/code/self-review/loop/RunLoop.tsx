/*
 * Draws the runs as radio buttons on top of a curve shaped like a lying eight. Outline and
 * positions are computed from the same frame, which also sizes the container, so the absolutely
 * placed inputs land on the line. The choice belongs to the caller: chosenId decides which input
 * is checked, and a change is only reported through onChoose.
 */
import { useId } from "react"
import type { SporleRun } from "#shared/desktop/self-review/rpc.ts"
import { cn } from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { useRunTitle } from "../useRunTitle.ts"
import { loopPath, runPositions } from "./loopGeometry.ts"

/**
 * The inset has to hold half a dot: at Tailwind's default scale size-6 is 24 pixels, so 12 of the
 * 14 are used.
 */
const frame = { width: 300, height: 116, inset: 14 }
const outline = loopPath(frame)

interface RunLoopProps {
  /** The newest first. */
  readonly runs: readonly SporleRun[]
  /**
   * While it is undefined, no input is checked.
   */
  readonly chosenId: string | undefined
  readonly onChoose: (runId: string) => void
}

/** The runs on their way round and round. The oldest begins, so that a new one moves none of the first. */
export function RunLoop({ runs, chosenId, onChoose }: RunLoopProps) {
  const t = useTranslations("Code.self_review")
  const titleOf = useRunTitle()
  // Unique per instance, so that two loops on one page don't merge into a single radio group.
  const name = useId()
  // The first position belongs to the oldest run, hence the reversal below: of three runs, runs[2]
  // gets positions[0].
  const positions = runPositions(runs.length, frame)
  return (
    <div
      role="radiogroup"
      aria-label={t("runs")}
      // It is a drawing, and goes the same way in all languages.
      dir="ltr"
      className="relative shrink-0"
      style={{ width: frame.width, height: frame.height }}
    >
      <svg
        aria-hidden
        viewBox={`0 0 ${frame.width} ${frame.height}`}
        className="absolute inset-0 text-subtle opacity-50"
      >
        <path d={outline} fill="none" stroke="currentColor" strokeWidth={1.5} />
      </svg>
      {runs.toReversed().map((run, place) => (
        <input
          key={run.id}
          type="radio"
          name={name}
          aria-label={titleOf(run)}
          title={titleOf(run)}
          checked={run.id === chosenId}
          onChange={() => onChoose(run.id)}
          className={cn(
            "absolute m-0 size-6 -translate-1/2 appearance-none rounded-full border-7 border-transparent bg-clip-padding transition-[border-width] checked:border-3",
            run.status === "failed" ? "bg-danger" : "bg-primary",
            run.finishedAt === null && "motion-safe:animate-pulse"
          )}
          style={{ left: positions[place]?.x, top: positions[place]?.y }}
        />
      ))}
    </div>
  )
}
