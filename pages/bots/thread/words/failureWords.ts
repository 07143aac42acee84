/*
 * Chooses the words for a failed turn or a stopped session. Known codes get a text of their own;
 * others get a general one, with the technical rest kept as detail.
 */
import type { SessionFailedItem, TurnErrorItem, TurnFailure } from "../items/ThreadItem.ts"
import type { ThreadCopy } from "./useThreadCopy.ts"

export interface FailureWords {
  readonly title: string
  readonly line: string
  /** For whoever has to look into it. */
  readonly detail: string | null
}

export function turnFailureWords(
  failure: TurnFailure,
  botName: string,
  copy: ThreadCopy
): FailureWords {
  if (failure.kind === "worded") {
    const worded = copy.failure.worded(failure.code, botName)
    if (worded) return { ...worded, detail: null }
    // The code has no words of its own, so it is shown as the detail; otherwise nobody could tell
    // which failure it was.
    return { ...vague(failure.code, botName, copy), detail: failure.code }
  }
  const { about, detail, code } = failure
  return { ...vague(about, botName, copy), detail: joined(detail, code) }
}

export function failureWords(
  item: TurnErrorItem | SessionFailedItem,
  botName: string,
  copy: ThreadCopy
): FailureWords {
  if (item.kind === "turn_error") return turnFailureWords(item.failure, botName, copy)
  return {
    title: copy.failure.stopped,
    line: copy.failure.stoppedLine(botName),
    detail: item.code
  }
}

const vague = (kind: string, botName: string, copy: ThreadCopy) => ({
  title: copy.failure.title(kind),
  line: copy.failure.line(botName)
})

/**
 * "Timed out" and "e1" give "Timed out (e1)", and a code alone gives "(e1)". With neither, the
 * empty string becomes null, so no empty detail is shown.
 */
const joined = (detail: string | null, code: string | null): string | null =>
  [detail, code === null ? null : `(${code})`].filter(Boolean).join(" ") || null
