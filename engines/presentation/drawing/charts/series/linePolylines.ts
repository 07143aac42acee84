import { round } from "../../markup/round.ts"

/** In pixels; null for a blank point. */
export type PlottedPoint = { readonly px: number; readonly py: number } | null

/** "span" joins a line across its blank points; else it ends there and begins anew. */
export function linePolylines(
  points: readonly PlottedPoint[],
  displayBlanksAs: string | undefined
): readonly string[] {
  return pointRuns(points, displayBlanksAs).map((run) =>
    run.map(({ px, py }) => `${round(px)},${round(py)}`).join(" ")
  )
}

export function pointRuns(
  points: readonly PlottedPoint[],
  displayBlanksAs: string | undefined
): readonly (readonly NonNullable<PlottedPoint>[])[] {
  const runs: NonNullable<PlottedPoint>[][] = []
  let run: NonNullable<PlottedPoint>[] = []
  for (const point of points) {
    if (point) {
      if (run.length === 0) runs.push(run)
      run.push(point)
    } else if (displayBlanksAs !== "span") run = []
  }
  return runs
}
