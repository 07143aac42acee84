import { MarkdownCode } from "./code/MarkdownCode.tsx"
import { MarkdownFormula } from "./formulas/MarkdownFormula.tsx"
import { DefaultImg, DefaultPre, DefaultTable } from "./renderer/defaultElements.tsx"
import type { MarkdownComponents } from "./renderer/MarkdownComponents.ts"

/** Who draws what in every text. A caller's entry under the same key goes first. */
export const defaultComponents: MarkdownComponents = {
  code: MarkdownCode,
  img: DefaultImg,
  inlineMath: MarkdownFormula,
  math: MarkdownFormula,
  pre: DefaultPre,
  table: DefaultTable
}
