/*
 * Cuts a preview line into plain and marked pieces by its ranges.
 */
import { Fragment } from "react"
import type { ContentMatch } from "#shared/desktop/modules/index.ts"

export interface MatchPreviewProps {
  readonly match: Pick<ContentMatch, "preview" | "ranges">
}

/** The line of a match, with what was searched for marked. */
export function MatchPreview({ match: { preview, ranges } }: MatchPreviewProps) {
  // Relies on ranges in ascending order without overlap. For "a cat" with the range 2 to 5 it
  // gives "a ", the marked "cat", then an empty rest.
  return (
    <>
      {ranges.map(({ start, end }, index) => (
        <Fragment key={start}>
          {preview.slice(ranges[index - 1]?.end ?? 0, start)}
          <mark>{preview.slice(start, end)}</mark>
        </Fragment>
      ))}
      {preview.slice(ranges.at(-1)?.end ?? 0)}
    </>
  )
}
