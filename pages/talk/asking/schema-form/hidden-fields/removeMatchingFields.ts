import { isRecord } from "#shared/helpers/json-schema/index.ts"
import { evaluateJsonPath } from "./evaluateJsonPath.ts"

type Segment = string | number

/** The value without what the paths select. A path that can't be read selects nothing. */
export function removeMatchingFields(value: unknown, jsonPaths: readonly string[]): unknown {
  const hidden = new Set<string>()
  for (const jsonPath of jsonPaths) {
    try {
      for (const path of evaluateJsonPath(jsonPath, value).keys())
        hidden.add(keyOf(parsePointer(path)))
    } catch {
      // Shows too much rather than nothing.
    }
  }
  return hidden.size > 0 ? withoutHidden(value, [], hidden) : value
}

function withoutHidden(
  value: unknown,
  path: readonly Segment[],
  hidden: ReadonlySet<string>
): unknown {
  const isShown = (segment: Segment) => !hidden.has(keyOf([...path, segment]))
  if (Array.isArray(value)) {
    return value.flatMap((item: unknown, index) =>
      isShown(index) ? [withoutHidden(item, [...path, index], hidden)] : []
    )
  }
  if (!isRecord(value)) return value
  return Object.fromEntries(
    Object.entries(value).flatMap(([name, member]) =>
      isShown(name) ? [[name, withoutHidden(member, [...path, name], hidden)]] : []
    )
  )
}

const keyOf = (path: readonly Segment[]): string => JSON.stringify(path)

/** The segments of a bracket path: `$['a'][0]['b']` gives a, 0 and b. */
export function parsePointer(path: string): readonly Segment[] {
  return Array.from(path.matchAll(/\['((?:[^'\\]|\\.)*)'\]|\[(\d+)\]/g), ([, name, place]) =>
    name === undefined ? Number(place) : name.replaceAll(/\\(.)/g, "$1")
  )
}
