import { endOfRun } from "../inline/codeSpans.ts"
import { decodeText } from "../inline/escapes.ts"
import { isBlank, trimSpaces } from "../spaces.ts"

export interface Fence {
  /** Columns before the fence. Up to as many are taken from each line inside. */
  readonly indent: number
  readonly marker: string
  readonly length: number
  readonly info: string
}

/** The code fence that `text`, a line without its indent, opens. */
export function parseFence(text: string, indent: number): Fence | null {
  const marker = text.charAt(0)
  const length = endOfRun(text, 0, text.charCodeAt(0))
  const info = trimSpaces(text.slice(length))
  if (length < 3 || (marker === "`" && info.includes("`"))) return null
  return { indent, marker, length, info }
}

/** The line without its indent closes `fence`: as many markers or more, and nothing else. */
export function isFenceCloser(text: string, fence: Fence): boolean {
  const length = endOfRun(text, 0, fence.marker.charCodeAt(0))
  return length >= fence.length && isBlank(text, length)
}

export function parseFenceInfo(info: string): { lang: string | null; meta: string | null } {
  const [lang = ""] = info.split(/[ \t]/, 1)
  const meta = info.slice(lang.length)
  return { lang: decodeText(lang) || null, meta: decodeText(trimSpaces(meta)) || null }
}
