import { isRecord } from "#shared/helpers/values/isRecord.ts"

/** The fields of the contract that name projects. */
const PROJECT_ID_KEYS: ReadonlySet<string> = new Set(["projectId"])

/** The value with other ids of projects, at any depth. What has none stays the same record. */
export function renamed<Value>(value: Value, rename: (projectId: string) => string): Value {
  if (Array.isArray(value)) {
    const items = value.map((item: unknown) => renamed(item, rename))
    return (items.some((item, place) => item !== value[place]) ? items : value) as Value
  }
  if (!isRecord(value)) return value
  const entries = Object.entries(value).map(([key, field]): [string, unknown] => {
    if (typeof field !== "string") return [key, renamed(field, rename)]
    return [key, PROJECT_ID_KEYS.has(key) ? rename(field) : field]
  })
  const isSame = entries.every(([key, field]) => field === value[key])
  return isSame ? value : (Object.fromEntries(entries) as Value)
}

export function namesProject(value: unknown): boolean {
  let isNamed = false
  renamed(value, (projectId) => {
    isNamed = true
    return projectId
  })
  return isNamed
}
