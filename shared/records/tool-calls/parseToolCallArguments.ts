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

/** Undefined when the text is no JSON. */
export function parseJson(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return undefined
  }
}
