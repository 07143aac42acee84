import { isRecord } from "./JsonSchema.ts"
import type { RouteStep } from "./readRoute.ts"

/**
 * What the schema's author wants to be said about a broken rule, by `errorMessage`. A text covers all
 * rules below it. A record has texts for single rules, and one under `_` for the others. The message
 * nearest to the rule counts.
 */
export function findAuthoredMessage(
  route: readonly RouteStep[],
  missing: string | undefined
): string | undefined {
  for (const { schema, rest } of route.toReversed()) {
    const message = readMessage(schema.errorMessage, rest, missing)
    if (message !== undefined) return message
  }
  return undefined
}

function readMessage(
  authored: unknown,
  [keyword = "", member = "", ...deeper]: readonly string[],
  missing: string | undefined
): string | undefined {
  if (typeof authored === "string") return authored
  if (!isRecord(authored)) return undefined
  const own = authored[keyword]
  const isOwnRule = member === "" && deeper.length === 0
  const candidates = [
    isOwnRule && own,
    isOwnRule && missing !== undefined && isRecord(own) && own[missing],
    // One for all that can be wrong with a property or an item.
    member !== "" && isObject(own) && own[member],
    authored._
  ]
  return candidates.find((candidate) => typeof candidate === "string")
}

const isObject = (value: unknown): value is Readonly<Record<string, unknown>> =>
  typeof value === "object" && value !== null
