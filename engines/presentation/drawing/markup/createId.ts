type IdKind =
  | "chart-plot"
  | "effect"
  | "effect-source"
  | "fade"
  | "geometry"
  | "gradient"
  | "ground"
  | "marker"
  | "outline-gap"
  | "patt"
  | "picture"
  | "tile"

/**
 * The id of a definition. It is random, since slides stand side by side in one page, and a changed element
 * is drawn anew into a slide that still holds its old definitions.
 */
export function createId(kind: IdKind): string {
  return `${kind}-${crypto.randomUUID()}`
}
