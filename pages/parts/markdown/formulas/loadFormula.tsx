import type { InlineMath, MathBlock } from "#engines/markdown/index.ts"
import type { MarkdownNodeProps } from "../renderer/MarkdownComponents.ts"

/** Draws formulas at once, for texts that don't stay long enough for one to come late. */
export async function loadFormula() {
  const { default: TypesetFormula } = await import("./TypesetFormula.tsx")
  return function PromptFormula({ node }: MarkdownNodeProps<InlineMath | MathBlock>) {
    return <TypesetFormula formula={node.value} isBlock={node.type === "math"} isOpen={false} />
  }
}
