/*
 * Checks how a reply stream is cut into parts, which failed requests may be sent again, which
 * answer can be resumed, and how waiting ends on an abort. The reading cases encode lines with
 * `writeStreamPart`, cut them at chosen bytes and feed them through `readerOf`, so that one piece
 * is one read. The later tables build their own errors and messages.
 */
import { describe, expect, it } from "vitest"
import type { ChatStreamPart } from "#shared/records/chat/index.ts"
import { writeStreamPart } from "#shared/records/chat/replyStream.ts"
import { aMessage } from "../../../../shared/records/chat/fixtures/aMessage.ts"
import {
  startChatStreamResumeConnectTimeout,
  waitForChatStreamResume
} from "../../../base/wake/index.ts"
import {
  ChatCompletionFrontendError,
  ChatCompletionFrontendErrorStage
} from "./ChatCompletionFrontendError.ts"
import { findChatStreamResumeTarget } from "./findChatStreamResumeTarget.ts"
import { isChatRequestRecoverable } from "./isChatRequestRecoverable.ts"
import { parseComplexResponse } from "./parseComplexResponse.ts"
import { readDataStream, type BodyReader } from "./readDataStream.ts"

const notice = (text: string): ChatStreamPart => ({ type: "disclaimer", text })
const line = (text: string): Uint8Array => new TextEncoder().encode(writeStreamPart(notice(text)))
/**
 * The second text begins with a letter outside ASCII, so that a cut can fall inside a character
 * and not just inside a line.
 */
const [one, two] = [line("one"), line("ü two")]
/** In the middle of the letter that takes two bytes. */
const half = two.indexOf(0xc3) + 1

/**
 * Closes after the last piece. The pieces are copied first because `shift` empties the list, and
 * the given one belongs to the caller.
 */
function readerOf(pieces: readonly Uint8Array[]): BodyReader {
  const left = [...pieces]
  return new ReadableStream<Uint8Array>(
    {
      // With a high water mark of 0 nothing is fetched ahead: a piece is pulled only when a read
      // waits for it.
      pull(controller) {
        const piece = left.shift()
        // An empty array is still truthy, so it arrives as a read of zero bytes. Only running out
        // of pieces closes the stream.
        if (piece) controller.enqueue(piece)
        else controller.close()
      }
    },
    { highWaterMark: 0 }
  ).getReader()
}

const join = (first: Uint8Array, second: Uint8Array): Uint8Array =>
  new Uint8Array([...first, ...second])

const ignore = () => {}

describe("reading", () => {
  // Each inner list is what one yield must hold, so the table fixes the grouping as well as the
  // texts. A read that completes no line yields nothing: three reads for one line give a single
  // list.
  it.each<{ when: string; pieces: readonly Uint8Array[]; lists: readonly (readonly string[])[] }>([
    {
      when: "over three reads",
      pieces: [two.slice(0, 4), two.slice(4, half), two.slice(half)],
      lists: [["ü two"]]
    },
    { when: "together", pieces: [join(one, two)], lists: [["one", "ü two"]] },
    {
      when: "before more bytes",
      pieces: [join(one, two.slice(0, half)), two.slice(half)],
      lists: [["one"], ["ü two"]]
    },
    { when: "around an empty read", pieces: [one, new Uint8Array()], lists: [["one"]] },
    { when: "without its newline", pieces: [one, two.slice(0, -1)], lists: [["one"], ["ü two"]] }
  ])("gives a line as soon as it is whole: $when", async ({ pieces, lists }) => {
    const read: string[][] = []
    for await (const parts of readDataStream(readerOf(pieces))) {
      read.push(parts.map((part) => ("text" in part ? String(part.text) : part.type)))
    }
    expect(read).toEqual(lists)
  })

  // A stream that stops inside a line counts as "read" although no read failed. A complete line
  // that cannot be understood counts as "parse".
  it.each([
    { when: "half a line at the end", pieces: [one, two.slice(0, half)], phase: "read" },
    { when: "a line that is no part", pieces: [new TextEncoder().encode("{}\n")], phase: "parse" }
  ])("tells a broken connection from a malformed one: $when", async ({ pieces, phase }) => {
    const phases: string[] = []
    // Inside the callback `phase` is the reported one, not the one that the row expects.
    const parts = readDataStream(readerOf(pieces), { onErrorPhase: (phase) => phases.push(phase) })
    // A generator does nothing until it is iterated, so the loop is what brings the error out.
    await expect(async () => {
      for await (const _ of parts) continue
    }).rejects.toThrow()
    // Comparing the whole list also rules out that one failure is reported twice.
    expect(phases).toEqual([phase])
  })

  it("hands on all that came together, and nothing after the abort", async () => {
    const given = new AbortController()
    const heard: string[] = []
    await parseComplexResponse({
      reader: readerOf([join(one, two), line("three")]),
      signal: given.signal,
      onDisclaimer(text) {
        heard.push(text)
        // Aborts at the first part. The second came in the same read and is still heard, while the
        // read that would bring "three" is never made.
        given.abort()
      },
      onBootstrap: ignore,
      onPatchMessage: ignore,
      onPatchChat: ignore,
      onPatchCanvas: ignore,
      onUnknownPatch: ignore,
      onError: ignore,
      onDone: ignore
    })
    expect(heard).toEqual(["one", "ü two"])
  })
})

const { SendChatRequest, ApplyChatStreamMessagePatch } = ChatCompletionFrontendErrorStage
const aborted = new DOMException("Left", "AbortError")
// Causes are searched too, but an `AbortError` ends the search, even with a `TypeError` beneath
// it. That row names no result and so expects the default, false. A bare string is no `Error`,
// whatever it says.
it.each([
  { error: new TypeError("any"), isRecoverable: true },
  { error: new Error("x", { cause: new Error("Load failed") }), isRecoverable: true },
  { error: new Error("x", { cause: aborted }), isRecoverable: false },
  { error: Object.assign(new Error("x", { cause: new TypeError("y") }), { name: "AbortError" }) },
  { error: "Failed to fetch", isRecoverable: false },
  {
    error: new ChatCompletionFrontendError(SendChatRequest, new TypeError("any")),
    isRecoverable: true
  },
  {
    error: new ChatCompletionFrontendError(ApplyChatStreamMessagePatch, new TypeError("any")),
    isRecoverable: false
  }
])(
  "a request can be sent again after $error: $isRecoverable",
  ({ error, isRecoverable = false }) => {
    // The fallback stage matters only for errors without one. The last row brings a later stage of
    // its own and is therefore false.
    expect(isChatRequestRecoverable({ error, fallbackStage: SendChatRequest })).toBe(isRecoverable)
    // Later than the request nothing is mended by another one.
    expect(
      isChatRequestRecoverable({ error: aborted, fallbackStage: ApplyChatStreamMessagePatch })
    ).toBe(false)
  }
)

describe("the answer to go on with", () => {
  const question = aMessage({ id: "question" })
  const answer = aMessage({
    id: "answer",
    role: "assistant",
    parentId: "question",
    parentVersion: 1,
    generationStatus: "in-progress"
  })
  // Each row after the first changes one property of the unfinished answer, and any one of these
  // changes leaves nothing to resume.
  it.each([
    { when: "it is shown", messages: [question, answer], target: "answer" },
    { when: "it is finished", messages: [question, { ...answer, generationStatus: "success" }] },
    { when: "another version is shown", messages: [question, { ...answer, status: "inactive" }] },
    { when: "it is off the branch", messages: [question, { ...answer, parentVersion: 2 }] },
    {
      when: "the service has not told of it",
      messages: [question, { ...answer, id: "placeholder:assistant" }]
    }
  ] as const)("$when: $target", ({ messages, ...row }) => {
    // Rows that name no target expect null.
    const target = "target" in row ? { messageId: row.target, messageVersion: 1 } : null
    expect(findChatStreamResumeTarget(messages)).toEqual(target)
  })
})

it("waits no longer than anybody wants it to", async () => {
  const given = new AbortController()
  const waits = waitForChatStreamResume(given.signal, 60_000)
  const { timedOut } = startChatStreamResumeConnectTimeout(given.signal, 60_000)
  const reason = new Error("Left the chat")
  // Both waits are far from their 60_000, so only the abort can reject them, and they must pass on
  // its very reason.
  given.abort(reason)
  await expect(waits).rejects.toBe(reason)
  await expect(timedOut).rejects.toBe(reason)
  // A signal that was aborted beforehand rejects as well.
  await expect(waitForChatStreamResume(given.signal, 60_000)).rejects.toBe(reason)
  // Without an abort the wait must resolve; a rejection would fail the test.
  await waitForChatStreamResume(new AbortController().signal, 0)
})
