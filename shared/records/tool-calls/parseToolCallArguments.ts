import { parseJson } from "../../helpers/values/parseJson.ts"
/** Arguments reach the page as a record or as the JSON of one. */
export function parseToolCallArguments(input: unknown): Readonly<Record<string, unknown>> {
  if (isObject(input)) return input
  if (typeof input !== "string" || input === "") return {}
  const value = parseJson(input)
  if (isObject(value)) return value
  return { value: value === undefined ? input : value }
}

/** Lists count too. */
export const isObject = (value: unknown): value is Readonly<Record<string, unknown>> =>
  typeof value === "object" && value !== null
