type SearchRecord = Readonly<Record<string, string | readonly string[]>>

/** Reads a query as texts. The router would take "12" for a number, and write it back in its own way. */
export function parseSearch(text: string): SearchRecord {
  const params = new URLSearchParams(text)
  return Object.fromEntries(
    Array.from(new Set(params.keys()), (name) => {
      const values = params.getAll(name)
      return [name, values.length === 1 ? values[0]! : values]
    })
  )
}

/** With its question mark, if there is anything to ask. */
export function stringifySearch(search: SearchRecord): string {
  const params = new URLSearchParams()
  for (const [name, value] of Object.entries(search)) {
    for (const text of typeof value === "string" ? [value] : value) params.append(name, text)
  }
  return params.size === 0 ? "" : `?${params}`
}
