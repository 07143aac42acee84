/** What follows it in an address names a person's file, and may open it. */
const TRANSFER_BLOB_START = "/storage/"

/** Whose values are addresses, in the data of breadcrumbs and spans. */
const URL_DATA_KEYS: ReadonlySet<string> = new Set([
  "from",
  "to",
  "url",
  "http.url",
  "url.full",
  "http.target"
])

/** An address without what may hold words, codes and tokens of its user. */
export function scrubUrl(url: string): string {
  const [path = ""] = url.split(/[?#]/, 1)
  const start = path.indexOf(TRANSFER_BLOB_START)
  return start === -1 ? path : path.slice(0, start + TRANSFER_BLOB_START.length)
}

export function stripUrlQueryFromData<
  Item extends { readonly data?: Readonly<Record<string, unknown>> | undefined }
>(item: Item): Item {
  if (!item.data) return item
  const { "http.query": _query, "url.query": _urlQuery, ...data } = item.data
  return {
    ...item,
    data: Object.fromEntries(
      Object.entries(data).map(([key, value]) => [
        key,
        URL_DATA_KEYS.has(key) && typeof value === "string" ? scrubUrl(value) : value
      ])
    )
  }
}
