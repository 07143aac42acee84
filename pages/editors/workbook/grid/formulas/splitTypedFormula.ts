import { type ISequenceNode, sequenceNodeType } from "@univerjs/preset-sheets-core"
import { type FormulaPart, splitFormula } from "#engines/spreadsheet/index.ts"

const { NUMBER, STRING, FUNCTION, REFERENCE, ARRAY } = sequenceNodeType
const NODE_TYPES: Readonly<Record<FormulaPart["kind"], sequenceNodeType | undefined>> = {
  reference: REFERENCE,
  number: NUMBER,
  text: STRING,
  name: FUNCTION,
  sheet: FUNCTION,
  brackets: FUNCTION,
  error: FUNCTION,
  operator: undefined,
  space: undefined
}

/**
 * What somebody writes, in the pieces that the grid colours and exchanges for others when a cell is chosen. Its own ones
 * have lost quotes: ="a""b"&A1 would become a text.
 */
export function splitTypedFormula(formula: string): (string | ISequenceNode)[] | undefined {
  const parts = splitFormula(formula.replace(/^=/, ""))
  const nodes: (string | ISequenceNode)[] = []
  let startIndex = 0
  const add = (nodeType: sequenceNodeType, token: string): void => {
    const last = nodes.at(-1)
    // A table with its columns, or a name behind that of its sheet.
    if (nodeType === FUNCTION && typeof last === "object" && last.nodeType === FUNCTION) {
      last.token += token
      last.endIndex += token.length
    } else nodes.push({ nodeType, token, startIndex, endIndex: startIndex + token.length - 1 })
    startIndex += token.length
  }
  for (let at = 0; at < parts.length; at++) {
    const { kind, text } = parts[at]!
    const end =
      text === "{" ? parts.findIndex((part, place) => place > at && part.text === "}") : -1
    const nodeType = text === "!" ? FUNCTION : NODE_TYPES[kind]
    if (end !== -1) {
      add(
        ARRAY,
        parts
          .slice(at, end + 1)
          .map((part) => part.text)
          .join("")
      )
      at = end
    } else if (nodeType !== undefined) add(nodeType, text)
    else {
      nodes.push(...Array.from(text))
      startIndex += text.length
    }
  }
  return nodes.length > 0 ? nodes : undefined
}
