import type { Schema } from "@cfworker/json-schema"
import { isRecord } from "./JsonSchema.ts"

/** One schema on the way to a rule, and the names that lead on from it. */
export interface RouteStep {
  readonly schema: Schema
  readonly rest: readonly string[]
}

/** The schemas that a location goes through, from the root on. References count as steps. */
export function readRoute(
  root: Schema,
  location: string,
  lookup: Readonly<Record<string, Schema | boolean>>
): readonly RouteStep[] {
  const names = splitPointer(location)
  const route: RouteStep[] = []
  let schema: unknown = root
  for (let index = 0; isRecord(schema) && index < names.length;) {
    const step: Schema = schema
    route.push({ schema: step, rest: names.slice(index) })
    const keyword = names[index++]!
    const { __absolute_ref__: reference = "", [keyword]: own } = step
    const value: unknown = keyword === "$ref" ? lookup[reference] : own
    const isGroup = Array.isArray(value) || groups.has(keyword)
    schema = isGroup ? (value as Schema | undefined)?.[names[index++] ?? ""] : value
  }
  return route
}

const groups = new Set(["properties", "patternProperties", "dependentSchemas", "dependencies"])

/** The names in a location of the validator, such as `#/rooms/0/name`. */
export function splitPointer(pointer: string): readonly string[] {
  return pointer
    .split("/")
    .slice(1)
    .map((name) => decodeURIComponent(name).replaceAll("~1", "/").replaceAll("~0", "~"))
}
