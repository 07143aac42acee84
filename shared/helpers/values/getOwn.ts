/** What a record itself holds. Names come from outside, and "constructor" must find nothing. */
export function getOwn<Value>(
  record: Readonly<Record<string, Value>>,
  name: string | undefined
): Value | undefined {
  return name !== undefined && Object.hasOwn(record, name) ? record[name] : undefined
}
