import { isRecord } from "#shared/helpers/values/isRecord.ts"
import { transformer } from "#shared/service/transformer.ts"

/** What a subscription listens to, from wherever in its stream it goes on. */
export function getCodeSubscriptionKey(url: string): string {
  const parsed = URL.parse(url)
  if (!parsed) return url
  const procedure = decodeURIComponent(parsed.pathname.split("/").findLast(Boolean) ?? "")
  const text = parsed.searchParams.get("input")
  if (!text) return procedure
  let input: unknown
  try {
    input = readInput(JSON.parse(text))
  } catch {
    return `${procedure}:${text}`
  }
  if (isRecord(input)) {
    const { lastEventId: _, ...others } = input
    if (Object.keys(others).length === 0) return procedure
    input = others
  }
  return `${procedure}:${JSON.stringify(canonicalizeSubscriptionInput(input))}`
}

/** The transport wraps what JSON has no words for. */
const readInput = (value: unknown): unknown =>
  isRecord(value) && "json" in value ? transformer.deserialize(value as never) : value

/** The same value with the members of all records in the order of their names. */
export function canonicalizeSubscriptionInput(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(canonicalizeSubscriptionInput)
  if (!isRecord(value)) return value
  const names = Object.keys(value).toSorted()
  return Object.fromEntries(names.map((name) => [name, canonicalizeSubscriptionInput(value[name])]))
}
