import type { Code } from "#engines/markdown/index.ts"

/** The drawing of a block that is a diagram. An example of its source may have the same lines, and stays one. */
export const findDiagram = <Drawing>(
  drawings: ReadonlyMap<string, Drawing>,
  { lang, value }: Pick<Code, "lang" | "value">
): Drawing | undefined =>
  lang?.toLowerCase() === "mermaid" ? drawings.get(value.trim()) : undefined
