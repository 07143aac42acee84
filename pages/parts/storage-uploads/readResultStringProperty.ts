import { getOwn } from "#shared/helpers/values/getOwn.ts"
import { parseJson } from "#shared/helpers/values/parseJson.ts"

export interface ConnectorToolResult {
  readonly structuredContent?: unknown
  readonly content?: readonly { readonly type: string; readonly text?: unknown }[] | undefined
}

/** A text that a tool has answered under that name: in its data, or in JSON that it wrote as text. */
export function readResultStringProperty(
  { structuredContent, content = [] }: ConnectorToolResult,
  propertyName: string
): string | undefined {
  const found = readStringProperty(structuredContent, propertyName)
  if (found !== undefined) return found
  for (const { type, text } of content) {
    if (type !== "text" || typeof text !== "string") continue
    const written = readStringProperty(parseJson(text), propertyName)
    if (written !== undefined) return written
  }
  return undefined
}

/** Also within `value` and `result`, in which servers wrap what they answer. */
export function readStringProperty(value: unknown, propertyName: string): string | undefined {
  // However deep: an answer from outside must not exhaust the stack.
  const waiting = [value]
  while (waiting.length > 0) {
    const next = waiting.pop()
    if (typeof next !== "object" || next === null || Array.isArray(next)) continue
    const record = next as Readonly<Record<string, unknown>>
    const text = getOwn(record, propertyName)
    if (typeof text === "string" && text !== "") return text
    waiting.push(record["result"], record["value"])
  }
  return undefined
}
