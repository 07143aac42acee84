import { isRecord } from "#shared/helpers/values/isRecord.ts"

const MAX_ARGUMENT_NESTING_DEPTH = 4

/** The texts, numbers and yes or no of a call's arguments, each under its path such as "file.name". */
export function collectScalarArguments(
  record: Readonly<Record<string, unknown>>,
  prefix = "",
  depth = 0
): (readonly [key: string, text: string])[] {
  return Object.entries(record).flatMap(([name, value]) => {
    const key = prefix ? `${prefix}.${name}` : name
    if (typeof value === "string" || typeof value === "number" || typeof value === "boolean") {
      const text = String(value).trim()
      return text ? [[key, text] as const] : []
    }
    const isInner = isRecord(value) && depth < MAX_ARGUMENT_NESTING_DEPTH
    return isInner ? collectScalarArguments(value, key, depth + 1) : []
  })
}
