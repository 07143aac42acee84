/*
 * Turns rows of characters into svg path data, one string per layer. Each row is cut into runs of
 * one character, and a run that repeats the one right above it makes that rectangle taller instead
 * of adding another, which keeps the paths short.
 */
import { PIXEL_LAYERS, type PluginIconLayer } from "./PluginIconRecord.ts"

export type PluginIconPaths = Readonly<Partial<Record<PluginIconLayer, string>>>

interface Run {
  readonly layer: PluginIconLayer
  /** In pixels, like `length`. */
  readonly start: number
  readonly length: number
}

interface Rectangle extends Run {
  readonly row: number
  /**
   * Not readonly, as it grows while the rows below repeat the run.
   */
  height: number
}

/** One path for each layer. Equal runs of rows below each other make one rectangle. */
export function getPluginIconPaths(pixels: readonly string[]): PluginIconPaths {
  const rectangles: Rectangle[] = []
  // Holds the rectangles that reach down to the row above, by layer, start and length.
  let open = new Map<string, Rectangle>()
  pixels.forEach((row, index) => {
    const next = new Map<string, Rectangle>()
    for (const run of getRuns(row)) {
      const key = `${run.layer} ${run.start} ${run.length}`
      let rectangle = open.get(key)
      // The same object sits in `rectangles`, so growing it here also changes the list that is
      // drawn later.
      if (rectangle) rectangle.height++
      else rectangles.push((rectangle = { ...run, row: index, height: 1 }))
      next.set(key, rectangle)
    }
    // Replaced, not added to: a rectangle that this row did not continue is closed, and an equal
    // run after a gap starts a new one.
    open = next
  })
  const paths: Partial<Record<PluginIconLayer, string>> = {}
  for (const { layer, start, length, row, height } of rectangles) {
    // Goes right, down, left and back. A run at 1 of length 2 that starts in row 0 and lasts two
    // rows gives "M1 0h2v2h-2z".
    paths[layer] = `${paths[layer] ?? ""}M${start} ${row}h${length}v${height}h-${length}z`
  }
  return paths
}

export function getRuns(row: string): Run[] {
  // The back reference makes each match as long as its character repeats. ".OO.F" gives an outline
  // at 1 of length 2 and a fill at 4 of length 1; characters without a layer, such as ".", are
  // dropped.
  return Array.from(row.matchAll(/(.)\1*/g)).flatMap((match) => {
    const layer = PIXEL_LAYERS[match[0].charAt(0)]
    return layer ? [{ layer, start: match.index, length: match[0].length }] : []
  })
}
