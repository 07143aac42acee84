export interface TrackedFileUrl {
  readonly host: string | null
  readonly is_data_uri: boolean
  /** When its signature ends, in ISO 8601. */
  readonly expires_at: string | null
}

const NO_URL: TrackedFileUrl = { host: null, is_data_uri: false, expires_at: null }

/** What usage events may say of a file's address: whoever has the address has the file. */
export function trackedFileUrl(address: string | URL | null | undefined): TrackedFileUrl {
  const text = String(address ?? "")
  if (text.startsWith("data:")) return { ...NO_URL, is_data_uri: true }
  const url = URL.parse(text)
  if (!url) return NO_URL
  return { host: url.hostname || null, is_data_uri: false, expires_at: signatureExpiry(url) }
}

/** When a signed address stops leading anywhere. Each storage says it in its own way. */
export function signatureExpiry({ searchParams }: URL): string | null {
  const end = searchParams.get("se")
  if (end) return toIsoString(Date.parse(end))
  return (
    signedAtPlusExpiry(searchParams, "X-Amz-Date", "X-Amz-Expires") ??
    signedAtPlusExpiry(searchParams, "X-Goog-Date", "X-Goog-Expires")
  )
}

function signedAtPlusExpiry(
  params: URLSearchParams,
  dateName: string,
  secondsName: string
): string | null {
  // Such as "20260131T235900Z".
  const [, ...parts] =
    /^(\d{4})(\d\d)(\d\d)T(\d\d)(\d\d)(\d\d)Z$/.exec(params.get(dateName) ?? "") ?? []
  const seconds = params.get(secondsName)
  if (parts.length === 0 || !seconds) return null
  const [year = 0, month = 0, ...rest] = parts.map(Number)
  return toIsoString(Date.UTC(year, month - 1, ...rest) + 1000 * Number(seconds))
}

function toIsoString(time: number): string | null {
  const date = new Date(time)
  return Number.isNaN(date.getTime()) ? null : date.toISOString()
}
