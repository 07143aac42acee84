import { isRecord } from "#shared/helpers/values/isRecord.ts"
import { parseJson } from "#shared/helpers/values/parseJson.ts"

/** What an administrator can set. Anything else in its place counts as nothing. */
export type ManagedValue = string | boolean | number

export type ManagedValues = ReadonlyMap<string, ManagedValue | undefined>

/** Out of a property list that was converted to JSON. */
export function pickPlistValues(jsonText: string, names: readonly string[]): ManagedValues {
  const list = parseJson(jsonText)
  if (!isRecord(list)) return new Map()
  return new Map(
    names.map((name) => [name, Object.hasOwn(list, name) ? toValue(list[name]) : undefined])
  )
}

function toValue(value: unknown): ManagedValue | undefined {
  return typeof value === "string" || typeof value === "boolean" || typeof value === "number"
    ? value
    : undefined
}

/** Such as "    ServerURL    REG_SZ    https://…". A name may hold spaces too. */
const VALUE_LINE = /^ {4}(.+?) {4}(REG_[A-Z_]+)(?: {4}(.*))?$/

/** Out of what Windows prints of a registry key. */
export function parseRegQuery(output: string): ManagedValues {
  const values = new Map<string, ManagedValue>()
  for (const line of output.split(/\r?\n/)) {
    const [, name = "", type, data = ""] = VALUE_LINE.exec(line) ?? []
    if (type === "REG_SZ" || type === "REG_EXPAND_SZ") values.set(name, data)
    if (type === "REG_DWORD" || type === "REG_QWORD") values.set(name, Number.parseInt(data, 16))
  }
  return values
}
