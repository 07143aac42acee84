import { parse } from "sucrase/dist/esm/parser/index.js"
import { ContextualKeyword } from "sucrase/dist/esm/parser/tokenizer/keywords.js"
import { TokenType } from "sucrase/dist/esm/parser/tokenizer/types.js"

const { _import: importToken, parenL: parenthesis, string: text } = TokenType
const { _from: fromKeyword } = ContextualKeyword

export interface ImportedName {
  readonly name: string
  /** Where it stands in the script, with its quotes. */
  readonly start: number
  readonly end: number
}

/** The names by which a script of plain JavaScript imports others, also while it runs. */
export function findImports(script: string): readonly ImportedName[] {
  const { tokens } = parse(script, false, false, false)
  return tokens.flatMap(({ type, start, end }, index) => {
    if (type !== text) return []
    const before = tokens[index - 1]
    const isImported =
      before?.type === importToken ||
      before?.contextualKeyword === fromKeyword ||
      (before?.type === parenthesis && tokens[index - 2]?.type === importToken)
    return isImported ? [{ name: script.slice(start + 1, end - 1), start, end }] : []
  })
}
