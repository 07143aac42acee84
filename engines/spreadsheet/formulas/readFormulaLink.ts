import { tokenizeFormula } from "./tokenizeFormula.ts"

/** Where a formula such as =HYPERLINK("https://example.com", "Here") leads. Nothing for an address that is computed. */
export function readFormulaLink(formula: string): string | undefined {
  if (!/^=\s*HYPERLINK\s*\(/i.test(formula)) return undefined
  const tokens = tokenizeFormula(formula.slice(1)).filter(({ kind }) => kind !== "space")
  const [, , address, next] = tokens
  if (address?.kind !== "text" || (next?.text !== "," && next?.text !== ")")) return undefined
  return address.text.slice(1, -1).replaceAll('""', '"')
}
