const quotaErrorNames = new Set<unknown>(["QuotaExceededError", "NS_ERROR_DOM_QUOTA_REACHED"])
const quotaErrorCodes = new Set<unknown>([22, 1014])

/** Whether the browser, or the disk under it, has no room. */
export function isQuotaExceededError(error: unknown): boolean {
  if (typeof error !== "object" || error === null) return false
  const { name, code, message } = error as Readonly<Record<"name" | "code" | "message", unknown>>
  // A full disk under a browser that still had room: only its words tell.
  const isFailedWrite = /\(IOError\)$|FILE_ERROR_NO_SPACE/.test(String(message))
  return quotaErrorNames.has(name) || quotaErrorCodes.has(code) || isFailedWrite
}
