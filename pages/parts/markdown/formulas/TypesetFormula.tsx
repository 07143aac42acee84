import { useMemo, useState } from "react"
import type { FormulaProps } from "./MarkdownFormula.tsx"
import { typeset } from "./typeset.ts"
import "./formulas.css"

/** While a formula is written it often is none yet: what it was before stays until it is one again. */
export default function TypesetFormula({ formula, isBlock, isOpen }: FormulaProps) {
  const now = useMemo(() => typeset(formula, isBlock), [formula, isBlock])
  const [last, setLast] = useState(now)
  if (now !== null && now !== last) setLast(now)
  const html = isOpen ? (now ?? last ?? "") : now
  const Element = isBlock ? "div" : "span"
  return html === null ? (
    <Element className="markdown-formula">{formula}</Element>
  ) : (
    <Element
      className="markdown-formula"
      data-formula={formula}
      dangerouslySetInnerHTML={{ __html: html }}
    />
  )
}
