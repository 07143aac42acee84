/*
 * Pins down the exact text of transcripts and of single messages. The messages are passed newest
 * first, as transcript expects them, while the expected text runs from the oldest to the newest.
 * The cases on length build their texts from TRANSCRIPT_BYTES, so they follow the limit when it
 * changes.
 */
import { expect, it } from "vitest"
import type { ContentChunk } from "#shared/service/code/chunks.ts"
import type { CodeSessionMessage } from "#shared/service/code/messages.ts"
import { aSession } from "../../code-backend/fixtures/aCodeEndpoint.ts"
import { renderMessage } from "./renderMessage.ts"
import { transcript, TRANSCRIPT_BYTES } from "./transcript.ts"

const aMessage = (
  contentChunks: readonly ContentChunk[],
  fields: Partial<CodeSessionMessage> = {}
): CodeSessionMessage => ({
  id: "m",
  sessionId: "here",
  role: "user",
  turn: 1,
  status: "complete",
  contentChunks: [...contentChunks],
  createdAt: "2026-12-30T10:00:00.000Z",
  ...fields
})
const say = (text: string, fields?: Partial<CodeSessionMessage>) =>
  aMessage([{ type: "text", text }], fields)
const call = (fields: object): ContentChunk => ({
  type: "tool_call",
  id: "c",
  name: "run_command",
  isDone: true,
  ...fields
})

const session = aSession({ title: "Fix the cart" })
const header = `# Fix the cart

Status: completed. Started 2026-12-30T10:00:00.000Z, last active 2026-12-30T10:00:00.000Z.
`

// The question and its answer bear the same time. They still come out in the right order, because
// the list is reversed first and the sort is stable.
it("has all that was said, the oldest first", () => {
  const messages = [
    say("Thanks", { createdAt: "2026-12-30T11:00:00.000Z" }),
    say("Done", { role: "assistant" }),
    say("Fix it")
  ]
  expect(transcript(session, messages, false)).toBe(`${header}
## user · 2026-12-30T10:00:00.000Z

Fix it

## assistant · 2026-12-30T10:00:00.000Z

Done

## user · 2026-12-30T11:00:00.000Z

Thanks
`)
})

// Blank text is trimmed to nothing and a summary has no rendering, so no message remains.
it("is its header alone when nothing was said", () => {
  const silent = [say(" "), aMessage([{ type: "summary", id: "s", text: "Much" }])]
  expect(transcript(session, silent, false)).toBe(header)
})

it("says what was cut, and keeps the newest that fit", () => {
  // With its name and heading, each message is a little over 20,000 characters, so two fit into
  // 60,000 and three do not.
  const third = "x".repeat(TRANSCRIPT_BYTES / 3)
  const messages = ["newest", "newer", "older", "oldest"].map((name) => say(`${name} ${third}`))
  const text = transcript(session, messages, false)
  expect(text.length).toBeLessThanOrEqual(TRANSCRIPT_BYTES)
  // Picks out the names and the bracketed notice, and skips the filler.
  expect(text.match(/new\w+|old\w+|\[.*\]/g)).toEqual([
    "[Earlier messages are left out]",
    "newer",
    "newest"
  ])
  // A short transcript bears the notice too when older messages were never passed in.
  expect(transcript(session, [say("Hi")], true)).toContain("[Earlier messages are left out]")
})

it("keeps the end of a newest message that is too long, and nothing beside an endless title", () => {
  const long = [say(`beginning ${"x".repeat(TRANSCRIPT_BYTES)} end`), say("before")]
  const text = transcript(session, long, false)
  // The budget leaves room for the header, the notice and four line breaks, so a cut message fills
  // the limit exactly.
  expect(text).toHaveLength(TRANSCRIPT_BYTES)
  expect(text).toMatch(/^# Fix[^]*x end\n$/)
  expect(text).not.toContain("beginning")
  // Such a title makes the budget negative. It is taken as 0, and nothing of the message is kept.
  const title = "t".repeat(TRANSCRIPT_BYTES)
  expect(transcript({ ...session, title }, long, false)).not.toContain("x end")
})

// Covers rounding (2600 milliseconds become 3s), a missing end time, which leaves out the
// duration, and the precedence of "interrupted" over "denied".
it.each<{ chunk: ContentChunk; text: string }>([
  {
    chunk: call({ publicArguments: "npm test", success: true, startTime: 0, endTime: 2600 }),
    text: "Tool run_command (ok, 3s): npm test"
  },
  {
    chunk: call({ publicArguments: { a: 1 }, success: false, startTime: 0, publicResult: "No" }),
    text: 'Tool run_command (failed): {"a":1}\nResult: No'
  },
  {
    chunk: call({
      isInterrupted: true,
      confirmationStatus: "denied",
      publicResult: [{ type: "text", text: "One" }, 7, { type: "text", text: "Two" }]
    }),
    text: "Tool run_command (interrupted): \nResult: One\nTwo"
  },
  {
    chunk: call({ confirmationStatus: "denied", success: false }),
    text: "Tool run_command (denied by the user): "
  },
  {
    chunk: { type: "subagent_task", id: "s", agent: "reviewer", task: "Look", state: "done" },
    text: "Subagent reviewer (done): Look"
  },
  {
    chunk: { type: "plugin_mention", name: "shop", displayName: "Shop" },
    text: "@Shop"
  },
  { chunk: { type: "turn_error", message: "Too long" }, text: "Turn error: Too long" }
])("writes $text", ({ chunk, text }) => {
  expect(renderMessage(aMessage([chunk]))).toBe(`## user · 2026-12-30T10:00:00.000Z\n\n${text}`)
})
