import { renderToString } from "katex"

/** A longer one would hold up the page. */
const LONGEST_FORMULA = 5000

/** The HTML of a formula. Nothing when it is none: it was written by a model and may be anything. */
export function typeset(formula: string, isBlock: boolean): string | null {
  if (formula.length > LONGEST_FORMULA) return null
  try {
    return renderToString(formula, {
      displayMode: isBlock,
      errorColor: "var(--text-danger)",
      strict: "ignore",
      // No links, pictures, classes or styles.
      trust: false,
      maxExpand: 500,
      maxSize: 10
    })
  } catch {
    return null
  }
}
