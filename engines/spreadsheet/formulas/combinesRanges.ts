import { type FormulaToken, tokenizeFormula } from "./tokenizeFormula.ts"

/** A blank with no operator beside it, or a bracket that no function opens. Most formulas have neither. */
const SUSPICIOUS = /[^\s,;(+*/&<>=^-]\s+[^\s,;)+*/&<>=^-]|(?<![\p{L}\p{N}_.])\(/u

/**
 * Whether a formula asks for what ranges have in common, as "A1:C3 B2:D4" does, or for several at once, as "(A1:A2,A4)"
 * does. The grid computes neither.
 */
export function combinesRanges(formula: string): boolean {
  if (!SUSPICIOUS.test(formula)) return false
  const tokens = tokenizeFormula(formula)
  const brackets: ("call" | "group")[] = []
  for (const [at, { kind, text }] of tokens.entries()) {
    const before = tokens[at - 1]
    if (kind === "space" && endsRange(before) && startsRange(tokens[at + 1])) return true
    if (kind !== "operator") continue
    if (text === "(" || text === "{") {
      brackets.push(text === "(" && before?.kind !== "name" ? "group" : "call")
    } else if (text === ")" || text === "}") brackets.pop()
    else if (text === "," && brackets.at(-1) === "group") return true
  }
  return false
}

const endsRange = (token: FormulaToken | undefined): boolean =>
  token !== undefined && (token.text === ")" || /^(?:name|number|brackets)$/.test(token.kind))

const startsRange = (token: FormulaToken | undefined): boolean =>
  token !== undefined && /^(?:name|number|sheet)$/.test(token.kind)
