/** They name a page and say nothing of who reads it. */
const TRACKED_QUERY_PARAMS: ReadonlySet<string> = new Set(["id", "lang", "p", "page", "v"])

/** The address of a page as usage events may tell it. */
export function urlWithoutQuery(url: string): string {
  const [address = ""] = url.split("#", 1)
  const start = address.indexOf("?")
  if (start < 0) return address
  const path = address.slice(0, start)
  const query = Array.from(new URLSearchParams(address.slice(start + 1))).filter(([name]) =>
    TRACKED_QUERY_PARAMS.has(name)
  )
  return query.length > 0 ? `${path}?${new URLSearchParams(query).toString()}` : path
}
