import type { Placeholder, ShapeNode } from "../../shapes/ShapeNode.ts"

/** Placeholders inherit within a family: a subtitle from a body text, a chart from the place for any content. */
export type PlaceholderFamily = "title" | "body" | "date" | "footer" | "slideNumber" | "header"

export function placeholderFamily({ type }: Placeholder): PlaceholderFamily {
  return FAMILIES.get(type) ?? "body"
}

const FAMILIES: ReadonlyMap<string | undefined, PlaceholderFamily> = new Map([
  ["title", "title"],
  ["ctrTitle", "title"],
  ["dt", "date"],
  ["ftr", "footer"],
  ["sldNum", "slideNumber"],
  ["hdr", "header"]
])

/** PowerPoint writes no index 0. */
export function effectiveIndex({ index }: Placeholder): number {
  return index ?? 0
}

export function placeholderOf(node: ShapeNode): Placeholder | undefined {
  return "placeholder" in node ? node.placeholder : undefined
}
