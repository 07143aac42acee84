const limitInMessage = /exceeds\s+(?:maximum of\s+)?(\d+(?:\.\d+)?)\s*(bytes?|kb|mb)\b/i

const kilobyte = 1024
const megabyte = kilobyte * kilobyte
const sizes: Readonly<Record<string, number>> = { byte: 1, bytes: 1, kb: kilobyte, mb: megabyte }

/** The largest size that a refusal names, such as "10 MB". Null when it names none. */
export function getRequestSizeLimit(message: string | null | undefined): string | null {
  const [, number = "", unit = ""] = limitInMessage.exec(message ?? "") ?? []
  const bytes = Number(number) * (sizes[unit.toLowerCase()] ?? 0)
  if (!(bytes > 0)) return null
  // Below the smallest size that one decimal of a megabyte can tell, smaller units do.
  if (bytes >= megabyte / 20) return `${round(bytes / megabyte)} MB`
  return bytes >= kilobyte ? `${round(bytes / kilobyte)} KB` : `${round(bytes)} bytes`
}

/** To one decimal, which is left out when it is zero. */
const round = (size: number): number => Math.round(size * 10) / 10
