import type { CodeSessionMessage } from "#shared/service/code/messages.ts"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import { renderMessage } from "./renderMessage.ts"

/** In characters. */
export const TRANSCRIPT_BYTES = 60_000
const EARLIER_CUT = "[Earlier messages are left out]"

/** What was said in a session, as Markdown. `messages` has the newest first; the oldest give way. */
export function transcript(
  { title, status, createdAt, bumpedAt }: CodeSession,
  messages: readonly CodeSessionMessage[],
  hasOlder: boolean
): string {
  const header = `# ${title || "Untitled session"}\n\nStatus: ${status}. Started ${createdAt}, last active ${bumpedAt}.\n`
  const rendered = inOrder(messages).map(renderMessage).filter(Boolean)
  if (rendered.length === 0 && !hasOlder) return header
  const whole = `${header}\n${rendered.join("\n\n")}\n`
  if (!hasOlder && whole.length <= TRANSCRIPT_BYTES) return whole
  const budget = TRANSCRIPT_BYTES - header.length - EARLIER_CUT.length - 4
  return `${header}\n${EARLIER_CUT}\n\n${newestThatFit(rendered, budget)}\n`
}

/** A question and its answer may bear the same time, and a message that is still written has none. */
function inOrder(messages: readonly CodeSessionMessage[]): readonly CodeSessionMessage[] {
  let latest = ""
  return messages
    .toReversed()
    .map((message) => ({ message, time: (latest = message.createdAt ?? latest) }))
    .toSorted((one, other) => (one.time < other.time ? -1 : one.time > other.time ? 1 : 0))
    .map(({ message }) => message)
}

/** Of a newest one that is too long itself, its end. */
function newestThatFit(rendered: readonly string[], budget: number): string {
  let start = rendered.length
  let size = -2
  while (start > 0 && size + 2 + rendered[start - 1]!.length <= budget) {
    size += 2 + rendered[--start]!.length
  }
  if (start < rendered.length) return rendered.slice(start).join("\n\n")
  const newest = rendered.at(-1) ?? ""
  return newest.slice(newest.length - Math.max(0, budget))
}
