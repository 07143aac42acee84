/*
 * Builds a record that holds only the asked field, marked by a fresh symbol, runs the paths over
 * it one by one, and searches what they select, at any depth, for that symbol.
 */
import { isObject } from "#shared/records/tool-calls/index.ts"
import { reconstructNestedObject } from "../strategy/flattenValue.ts"
import { evaluateJsonPath } from "./evaluateJsonPath.ts"

/** Whether one of the paths selects a field, or a record that it lies in. */
export function segmentMatchesJsonPaths(
  fieldPath: readonly string[],
  jsonPaths: readonly string[]
): boolean {
  if (fieldPath.length === 0 || jsonPaths.length === 0) return false
  const sentinel = Symbol("field")
  // A filter on other members finds nothing here: with only `a` in the record, `$.a[?(@.b)]` meets
  // a symbol without a `b`.
  const record = reconstructNestedObject({ field: sentinel }, { field: fieldPath })
  return jsonPaths.some((jsonPath) => {
    try {
      const found = evaluateJsonPath(jsonPath, record)
      return [...found.values()].some((value) => containsSentinel(value, sentinel))
    } catch {
      return false
    }
  })
}

const containsSentinel = (value: unknown, sentinel: symbol): boolean =>
  value === sentinel ||
  (isObject(value) && Object.values(value).some((inner) => containsSentinel(inner, sentinel)))
