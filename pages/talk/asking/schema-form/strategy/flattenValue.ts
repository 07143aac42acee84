import { getOwn } from "#shared/helpers/values/getOwn.ts"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import { PATH_JOINER, type FieldMapping } from "./createFlattenedSchema.ts"

type Values = Readonly<Record<string, unknown>>

/** The values of nested records side by side, by flat key. Those of atomic keys stay whole. */
export function flattenValue(
  value: Values,
  parentPath: readonly string[] = [],
  atomicKeys: ReadonlySet<string> = new Set()
): Values {
  const entries = (record: Values, parent: readonly string[]): [string, unknown][] =>
    Object.entries(record).flatMap(([name, inner]) => {
      const path = [...parent, name]
      const key = path.join(PATH_JOINER)
      return isRecord(inner) && !atomicKeys.has(key) ? entries(inner, path) : [[key, inner]]
    })
  return Object.fromEntries(entries(value, parentPath))
}

/**
 * Puts flat values back to where they belong. Names come from outside: `__proto__` and `constructor`
 * become properties like all others, and nothing that was there before is written to.
 */
export function reconstructNestedObject(flatValue: Values, mapping: FieldMapping): Values {
  const result: Record<string, unknown> = {}
  for (const [key, value] of Object.entries(flatValue)) {
    if (!Object.hasOwn(mapping, key)) define(result, key, value)
  }
  for (const [key, path] of Object.entries(mapping)) {
    const names = path.filter((name) => name !== undefined)
    const last = names.pop()
    if (last === undefined || !Object.hasOwn(flatValue, key) || flatValue[key] === undefined) {
      continue
    }
    let parent = result
    for (const name of names) {
      const known = getOwn(parent, name)
      const next = isRecord(known) ? known : {}
      if (next !== known) define(parent, name, next)
      parent = next
    }
    define(parent, last, flatValue[key])
  }
  return result
}

function define(record: object, name: string, value: unknown): void {
  Object.defineProperty(record, name, {
    value,
    writable: true,
    enumerable: true,
    configurable: true
  })
}
