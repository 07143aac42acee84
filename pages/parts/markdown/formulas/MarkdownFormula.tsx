import type { InlineMath, MathBlock } from "#engines/markdown/index.ts"
import { lazyClientOnly } from "../code/lazyClientOnly.tsx"
import type { MarkdownNodeProps } from "../renderer/MarkdownComponents.ts"

export interface FormulaProps {
  /** In TeX. */
  readonly formula: string
  readonly isBlock: boolean
  /** More of the formula is to come. */
  readonly isOpen: boolean
}

/** A formula in a line or on its own. What typesets it is loaded with the first one. */
export function MarkdownFormula({ node }: MarkdownNodeProps<InlineMath | MathBlock>) {
  const flags = node.data?.quorvelMarkdown
  return (
    <Formula
      formula={node.value}
      isBlock={node.type === "math"}
      isOpen={flags?.unfinished === true || flags?.optimistic === true}
    />
  )
}

function WrittenFormula({ formula, isBlock }: FormulaProps) {
  const Element = isBlock ? "div" : "span"
  return <Element className="markdown-formula">{formula}</Element>
}

const Formula = lazyClientOnly<FormulaProps>(() => import("./TypesetFormula.tsx"), WrittenFormula)
