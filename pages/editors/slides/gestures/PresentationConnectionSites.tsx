/*
 * Puts a dot on each connection site of the given targets, larger and filled where the dragged end
 * is glued. Sites come in slide units and are placed as percentages of the slide's size, so no
 * zoom factor is needed here.
 */
import type { SlideState } from "#shared/records/presentations/PresentationState.ts"
import { cn } from "../../../base/design-system/index.ts"
import type { ConnectionTarget } from "./connectionSites.ts"
import type { LineConnections } from "./Gesture.ts"

interface PresentationConnectionSitesProps {
  /** Where the dragged end is glued now. */
  readonly connection: LineConnections["start"]
  readonly slide: Pick<SlideState, "width" | "height">
  readonly targets: readonly ConnectionTarget[]
}

/** Shows where a line can be glued. */
export function PresentationConnectionSites({
  connection,
  slide,
  targets
}: PresentationConnectionSitesProps) {
  return targets.flatMap(({ elementId, connectionSites = [] }) =>
    connectionSites.map(({ x, y }, siteIndex) => {
      // Both parts must match, since sites are numbered from 0 in each element. Without a
      // connection no dot is filled.
      const isGlued = connection?.elementId === elementId && connection.siteIndex === siteIndex
      return (
        <span
          // A site is its number.
          // oxlint-disable-next-line react/no-array-index-key
          key={`${elementId}:${siteIndex}`}
          aria-hidden
          className={cn(
            "pointer-events-none absolute -translate-1/2 rounded-full border border-[#3b82f6]",
            isGlued ? "size-3 bg-[#3b82f6]" : "size-2 bg-[white]"
          )}
          style={{ left: `${(x / slide.width) * 100}%`, top: `${(y / slide.height) * 100}%` }}
        />
      )
    })
  )
}
