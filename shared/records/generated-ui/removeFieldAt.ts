import { isRecord } from "../../helpers/values/isRecord.ts"

/** A key names a field, a number the place in a list. */
export type FieldPath = readonly (string | number)[]

/**
 * The value without the field at the path. What the removal does not touch stays the same object, and
 * all of it does when there is no such field.
 */
export function removeFieldAt(value: unknown, path: FieldPath): unknown {
  // From the outside in, the containers that hold the field.
  const containers: (unknown[] | Record<string, unknown>)[] = []
  let current = value
  for (const [index, key] of path.entries()) {
    const isLast = index === path.length - 1
    if (Array.isArray(current)) {
      if (typeof key !== "number" || isLast || !(key in current)) return value
      containers.push(current)
      current = current[key] as unknown
    } else {
      if (!isRecord(current) || typeof key !== "string" || !Object.hasOwn(current, key))
        return value
      containers.push(current)
      current = current[key]
    }
  }
  const last = path.at(-1)
  const holder = containers.pop()
  if (!holder || last === undefined) return value
  const { [last as string]: _removed, ...rest } = holder as Record<string, unknown>
  return containers.reduceRight<unknown>((changed, container, index) => {
    const key = path[index]!
    return Array.isArray(container)
      ? container.with(key as number, changed)
      : { ...container, [key]: changed }
  }, rest)
}
