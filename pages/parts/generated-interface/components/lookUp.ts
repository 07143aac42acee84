/** A model writes what it likes, "constructor" too: only what the table itself holds counts. */
export function lookUp<Value>(
  table: Readonly<Record<string, Value>>,
  key: string | undefined
): Value | undefined {
  return key !== undefined && Object.hasOwn(table, key) ? table[key] : undefined
}
