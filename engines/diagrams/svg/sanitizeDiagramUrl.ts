import { decodeEntities } from "../text/decodeEntities.ts"

export const blankAddress = "about:blank"

const invisible = /[\p{Cc}\p{Cf}\u2028\u2029]/gu
const scheme = /^\s*([a-z][a-z\d+.-]*:)/i
const forbidden = new Set(["javascript:", "data:", "vbscript:", "file:", "blob:"])

/** An address that is safe in a link or a picture, or the blank one. */
export function sanitizeDiagramUrl(target: string): string {
  if (!target) return blankAddress
  const returned = decodeEntities(target).replaceAll(invisible, "").trimEnd()
  // A scheme can be hidden behind escapes and blanks, which browsers take out again.
  const detected = unescape(returned).replaceAll(invisible, "").replaceAll(/\s/g, "")
  if (!returned || !detected) return blankAddress
  if (detected.startsWith(".") || detected.startsWith("/")) return returned
  const found = scheme.exec(detected)?.[1]?.toLowerCase()
  if (!found) return returned
  if (forbidden.has(found)) return blankAddress
  const clean = returned.trimStart().replaceAll("\\", "/")
  if (found === "mailto:" || !/^https?:$/.test(found)) return clean
  try {
    // The platform's own serialisation has scheme and host in small letters.
    return new URL(clean).href
  } catch {
    return blankAddress
  }
}

function unescape(text: string): string {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}
