import { parseJson } from "../../helpers/values/parseJson.ts"
import { isObject } from "./parseToolCallArguments.ts"

export type ParsedToolCallError =
  | { readonly kind: "json"; readonly json: Readonly<Record<string, unknown>> }
  | { readonly kind: "text"; readonly message: string; readonly code?: string | undefined }

/** What runners put around the words of the tool: "Error executing tool search: …", "<error>…</error>". */
const WRAPPER =
  /^(?:(?:tool )?error(?: (?:executing|calling) tool [\w.:-]+)?:\s*)+|<\/?(?:tool_)?error>/gi

/** "NOT_FOUND: There is no such file", "[404] There is no such file". */
const CODE_AND_MESSAGE =
  /^\[?([A-Z][A-Z0-9]*(?:_[A-Z0-9]+)+|[1-5]\d\d)\]?(?::|\s+-|(?<=\]))\s*(\S[^]*)$/

export function parseToolCallError(error: string): ParsedToolCallError {
  const trimmed = error.trim()
  const text = trimmed.replaceAll(WRAPPER, "").trim()
  if (!text) return { kind: "text", message: trimmed }
  const json = parseJson(text)
  if (isObject(json)) return { kind: "json", json }
  const [, code, message] = CODE_AND_MESSAGE.exec(text) ?? []
  return code && message
    ? { kind: "text", code, message: message.trim() }
    : { kind: "text", message: text }
}
