/** The text under which a variant keeps the option for `value`: no value selects the option "false". */
export function toOptionKey(value: unknown): string {
  if (value === undefined || value === null || value === "") return "false"
  return typeof value === "string" ? value : `${value as number | boolean}`
}

/** An entry of the record itself: a variant named "toString" must not find the inherited one. */
export function readOwn<Value>(
  record: Readonly<Record<string, Value>>,
  key: string
): Value | undefined {
  return Object.hasOwn(record, key) ? record[key] : undefined
}
