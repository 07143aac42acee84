import { base64ToBytes } from "../../base/desktop-api/index.ts"

const PREFIX = /^data:/i

/** Undefined for what is no data address. */
export function dataUrlToBlob(url: string, fallbackMimeType: string): Blob | undefined {
  const comma = url.indexOf(",")
  if (!PREFIX.test(url) || comma < 0) return undefined
  const header = url.slice("data:".length, comma)
  const payload = url.slice(comma + 1)
  const type = header.split(";")[0]?.trim() || fallbackMimeType
  // Without an encoding the payload is percent-encoded bytes, of text as a rule.
  const content = /;\s*base64\s*$/i.test(header)
    ? base64ToBytes(payload)
    : decodeURIComponent(payload)
  return new Blob([content], { type })
}
