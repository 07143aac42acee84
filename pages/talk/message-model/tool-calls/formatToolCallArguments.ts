/*
 * Gives the `query` of a call's arguments. String input comes out in quotes, whole if it holds no
 * query; other input without a query gives empty text.
 */
import { parseJson } from "#shared/helpers/values/parseJson.ts"
import { isObject } from "#shared/records/tool-calls/index.ts"

/** What a tool was asked for, in one line. */
export function formatToolCallArguments(parameters: unknown): string {
  if (typeof parameters === "string") return `"${readQuery(parseJson(parameters)) ?? parameters}"`
  return readQuery(parameters) ?? ""
}

function readQuery(value: unknown): string | undefined {
  const query = isObject(value) ? value["query"] : undefined
  return typeof query === "string" ? query : undefined
}
