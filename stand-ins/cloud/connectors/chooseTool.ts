import type { Tool } from "@modelcontextprotocol/client"
import { isToolFor } from "../app-servers/isToolFor.ts"

export interface ChosenTool {
  readonly tool: Tool
  readonly arguments: Readonly<Record<string, unknown>>
}

/** Whether a question only names a connector, or says that it shall be asked. */
export function namesConnector(
  question: string,
  displayName: string
): "names it" | "asks it" | null {
  const asked = toWords(question)
  const name = toWords(displayName)
  const start = asked.findIndex((_, at) => name.every((word, index) => asked[at + index] === word))
  if (name.length === 0 || start < 0) return null
  return ["ask", "use", "let", "with"].includes(asked[start - 1] ?? "") ? "asks it" : "names it"
}

/**
 * The tool that speaks of the same things as a question; when it is certain that one is wanted, any
 * tool is better than none.
 */
export function chooseTool(
  question: string,
  tools: readonly Tool[],
  isCertain: boolean
): ChosenTool | null {
  const asked = new Set(toWords(question))
  const countIn = (text = "") =>
    new Set(toWords(text).filter((word) => word.length > 3 && asked.has(word))).size
  const rated = tools
    .filter((tool) => isToolFor("model", tool))
    .map((tool) => ({
      tool,
      match: 3 * countIn(`${tool.name} ${tool.title ?? ""}`) + countIn(tool.description)
    }))
    .toSorted((one, other) => other.match - one.match)
  const [best] = rated
  if (!best || (best.match === 0 && !isCertain)) return null
  return { tool: best.tool, arguments: fillArguments(best.tool.inputSchema, question) }
}

/** Without endings for more than one, so that "tide" finds "Tides". */
const toWords = (text: string): string[] =>
  (text.toLowerCase().match(/[\p{L}\p{N}]+/gu) ?? []).map((word) =>
    word.length > 3 ? word.replace(/s$/, "") : word
  )

/** What the tool has to know, from the question: quoted texts and numbers in their order. */
function fillArguments(
  { properties = {}, required = [] }: Tool["inputSchema"],
  question: string
): Readonly<Record<string, unknown>> {
  const texts = [...question.matchAll(/["“„«]([^"”“»]+)["”“»]/g)].map(([, text]) => text)
  const numbers = (question.match(/-?\d+(\.\d+)?/g) ?? []).map(Number)
  const valueOf = (schema: Property): unknown => {
    const { type, enum: choices } = schema
    if (choices) return choices.find((choice) => question.includes(String(choice))) ?? choices[0]
    if (type === "number" || type === "integer") return numbers.shift() ?? schema.default ?? 0
    if (type === "boolean") return schema.default ?? true
    if (type === "array") return []
    if (type === "object") return {}
    return texts.shift() ?? question
  }
  return Object.fromEntries(
    required.map((name) => [name, valueOf((properties[name] ?? {}) as Property)])
  )
}

interface Property {
  readonly type?: string
  readonly enum?: readonly unknown[]
  readonly default?: unknown
}
