import { quotedValue } from "./quotedValue.ts"
import { REDACTED } from "./secretValues.ts"

interface Keep {
  /** Whether the value behind a match may be a secret; only then it is read. */
  readonly isSuspect: (match: RegExpExecArray) => boolean
  /** What to write for a match and its value, or nothing to leave both as they are. */
  readonly replace: (match: RegExpExecArray, value: string) => string | false
}

/** Walks through the places that a global rule flags. The value of a place starts where the match ends. */
export function redactFlags(text: string, rule: RegExp, { isSuspect, replace }: Keep): string {
  let scrubbed = ""
  let copied = 0
  rule.lastIndex = 0
  for (let match; (match = rule.exec(text));) {
    if (!isSuspect(match)) continue
    const value = quotedValue(text, rule.lastIndex)
    const replacement = value !== undefined && replace(match, value)
    if (replacement === false) continue
    scrubbed += text.slice(copied, match.index) + replacement
    copied = rule.lastIndex += value.length
  }
  return scrubbed + text.slice(copied)
}

/** The marker in the quotes that the value had. */
export function quoted(value: string): string {
  const quote = /^(?:\\*["']|`)?/.exec(value)?.[0] ?? ""
  return quote + REDACTED + quote
}
