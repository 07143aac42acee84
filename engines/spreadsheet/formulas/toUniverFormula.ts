import { withoutFunctionPrefix } from "./formulaFunctions.ts"
import { type FormulaToken, tokenizeFormula } from "./tokenizeFormula.ts"

/** A formula as people type it, of one as files write it. The table is the one that its cell belongs to. */
export function toUniverFormula(formula: string, tableName?: string): string {
  const needsTable = tableName !== undefined && formula.includes("[")
  if (!needsTable && !formula.includes("_xl") && !formula.includes("],")) return `=${formula}`
  const tokens = tokenizeFormula(formula)
  return `=${write(needsTable ? withTableName(tokens, tableName) : tokens)}`
}

/** Before the columns that have none. The number of another file stands in brackets, too, but before a name. */
function withTableName(
  tokens: readonly FormulaToken[],
  tableName: string
): readonly FormulaToken[] {
  return tokens.flatMap((token, at) => {
    const isAlone = tokens[at - 1]?.kind !== "name" && tokens[at + 1]?.kind !== "name"
    return token.kind === "brackets" && isAlone ? [{ kind: "name", text: tableName }, token] : token
  })
}

function write(tokens: readonly FormulaToken[]): string {
  let written = ""
  for (let at = 0; at < tokens.length; at++) {
    const { kind, text } = tokens[at]!
    if (kind === "brackets") {
      written += text.replace(BARE_COLUMN, "[$1]]")
      continue
    }
    const name = kind === "name" ? withoutFunctionPrefix(text) : text
    const sign = name === text ? undefined : SIGNS[name.toUpperCase()]
    const end = sign && tokens[at + 1]?.text === "(" ? findClosing(tokens, at + 1) : undefined
    if (end === undefined) {
      written += name
      continue
    }
    const inner = tokens.slice(at + 2, end)
    const argument = isOneOperand(inner) ? write(inner) : `(${write(inner)})`
    written += sign === "@" ? `@${argument}` : `${argument}#`
    at = end
  }
  return written
}

/** Behind a part of the table, as in [[#This Row],Total]. The grid wants brackets around each column. */
const BARE_COLUMN = /(?<=\],)\s*([^[\]]+)\]$/

/** Two functions that files write where people type a sign. */
const SIGNS: Readonly<Record<string, "@" | "#" | undefined>> = { SINGLE: "@", ANCHORARRAY: "#" }

/** Within its own brackets, an operand may hold whatever it likes. */
function isOneOperand(tokens: readonly FormulaToken[]): boolean {
  let depth = 0
  return tokens.every(({ text }) => {
    if (text === "(" || text === "{") depth++
    else if (text === ")" || text === "}") depth--
    return depth > 0 || !/^(?:[-+*/^&=<>,]|\s)/.test(text)
  })
}

function findClosing(tokens: readonly FormulaToken[], open: number): number | undefined {
  let depth = 0
  for (let at = open; at < tokens.length; at++) {
    if (tokens[at]!.text === "(") depth++
    else if (tokens[at]!.text === ")" && --depth === 0) return at
  }
  return undefined
}
