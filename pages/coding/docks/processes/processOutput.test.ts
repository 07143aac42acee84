/*
 * Checks how output is held, cut, followed and turned into text. Most cases fold pages into the
 * reducer and compare a short description of the resulting state, while the case about following
 * runs the class against streams made by hand. Positions count bytes in the whole output, so a
 * page is given by its text and the position where that ends.
 */
import { expect, it } from "vitest"
import type { BackgroundProcessOutput } from "#shared/service/code/sideWork.ts"
import { ProcessOutput } from "./ProcessOutput.ts"
import { readOutputText } from "./readOutputText.ts"
import {
  BACKGROUND_PROCESS_OUTPUT_BUFFER_BYTES as LIMIT,
  reduceBackgroundProcessOutput,
  type ProcessOutputAction,
  type ProcessOutputState
} from "./reduceBackgroundProcessOutput.ts"
import { reduceOutputSubscription } from "./reduceOutputSubscription.ts"

/** A page with the text that ends at the position. */
const aPage = (
  text: string,
  nextCursor: number,
  more: { readonly hasMore?: boolean; readonly truncatedBefore?: boolean } = {}
): BackgroundProcessOutput => ({
  availability: "available",
  processId: "p",
  bytes: new TextEncoder().encode(text),
  outputStartCursor: 0,
  nextCursor,
  bytesAvailable: nextCursor,
  hasMore: false,
  truncatedBefore: false,
  isFinal: false,
  ...more
})

/**
 * Folds the pages in order, beginning with the loading state, and describes the last state, so
 * that a case compares one string.
 */
const read = (
  ...actions: readonly (readonly [ProcessOutputAction["type"], BackgroundProcessOutput])[]
) =>
  describe(
    actions.reduce<ProcessOutputState>(
      (state, [type, page]) => reduceBackgroundProcessOutput(state, { type, page }),
      { status: "loading" }
    )
  )

/** The text with its positions, then what is marked. */
function describe(state: ProcessOutputState) {
  if (state.status !== "available") return state.status
  // Marks that are false or null drop out below, so "0-3 abc" also says that nothing was cut off
  // and no page went back.
  const marks = [
    state.truncatedBefore && "truncated",
    state.rendererTruncatedBefore && "dropped",
    state.reconciliationError
  ]
  const place = `${state.startCursor}-${state.endCursor}`
  return [place, new TextDecoder().decode(state.bytes), ...marks.filter(Boolean)].join(" ")
}

// A page starts at its end less its length: "abc" that ends at 9 starts at 6. In the overlap,
// "bcde" starts at 1 while 3 is already reached, so two bytes are skipped and "de" is added. In
// the gap, "xy" starts at 7, after 3, and takes the place of all that was held.
it.each([
  {
    when: "the first page leaves something out",
    seen: read(["reset", aPage("abc", 9, { hasMore: true })]),
    held: "6-9 abc truncated"
  },
  {
    when: "nothing new comes",
    seen: read(["reset", aPage("abc", 3)], ["page", aPage("c", 3, { truncatedBefore: true })]),
    held: "0-3 abc truncated"
  },
  {
    when: "pages overlap",
    seen: read(["reset", aPage("abc", 3)], ["page", aPage("bcde", 5)]),
    held: "0-5 abcde"
  },
  {
    when: "a page ends too early, and a later one does not",
    seen: read(["reset", aPage("abc", 3)], ["page", aPage("a", 1)], ["page", aPage("cd", 4)]),
    held: "0-4 abcd cursor_regressed"
  },
  {
    when: "something between two pages is missing",
    seen: read(["reset", aPage("abc", 3)], ["page", aPage("xy", 9)]),
    held: "7-9 xy truncated dropped"
  },
  {
    when: "the output is gone",
    seen: read(
      ["reset", aPage("abc", 3)],
      ["page", { availability: "unavailable", processId: "p" }]
    ),
    held: "unavailable"
  }
])("holds what there is when $when", ({ seen, held }) => expect(seen).toBe(held))

// Each output is one byte over the limit, so the cut falls inside whatever stands first and moves
// on to its end. Where no end is found, only the one byte goes.
it.each([
  { begins: "a character", text: "€", dropped: 3 },
  { begins: "a colour", text: "\u001B[31;1m", dropped: 7 },
  { begins: "a title", text: "\u001B]0;npm\u0007", dropped: 8 },
  { begins: "an address that a terminator ends", text: "\u001B]8;;a\u001B\\", dropped: 8 },
  { begins: "a text without an end", text: "\u001B]0;n", dropped: 1 }
])("drops the whole of $begins when it must drop a byte", ({ text, dropped }) => {
  // Counted in bytes, as the limit is: "€" is one character but three bytes.
  const length = new TextEncoder().encode(text).length
  const seen = read(["reset", aPage(text + ".".repeat(LIMIT + 1 - length), LIMIT + 1)])
  // The output begins at 0, so the start position before the hyphen equals the number of bytes
  // dropped.
  expect(seen.slice(0, seen.indexOf("-"))).toBe(String(dropped))
  expect(seen.endsWith("dropped")).toBe(true)
})

// An error leaves "complete" as it is, but turns "following" into "error" until a retry.
it("tells that the output is complete, also when the stream breaks after that", () => {
  const complete = reduceOutputSubscription("following", { type: "page", complete: true })
  expect(reduceOutputSubscription(complete, { type: "error" })).toBe("complete")
  const broken = reduceOutputSubscription("following", { type: "error" })
  expect([broken, reduceOutputSubscription(broken, { type: "retry" })]).toEqual([
    "error",
    "following"
  ])
})

it("follows a process only while somebody looks, and goes on where it was", async () => {
  const streams: {
    readonly cursor: number
    isOpen: boolean
    readonly hear: (page: BackgroundProcessOutput) => void
  }[] = []
  // Counts the queries, to show that the second run makes none.
  const reads: number[] = []
  const sessions = {
    backgroundProcessOutput: { query: async () => (reads.push(0), aPage("ab", 2)) },
    followBackgroundProcessOutput: {
      subscribe(
        { cursor }: { readonly cursor: number },
        { onData }: { readonly onData: (event: { readonly data: BackgroundProcessOutput }) => void }
      ) {
        const stream = {
          cursor,
          isOpen: true,
          hear: (data: BackgroundProcessOutput) => onData({ data })
        }
        streams.push(stream)
        return {
          unsubscribe() {
            stream.isOpen = false
          }
        }
      }
    }
  }
  const output = new ProcessOutput({ sessionId: "s", processId: "p" })
  // The cast lets an object with just the two procedures that are called pass for the sessions of
  // the client.
  const follow = () => output.follow({ sessions } as never)
  const hide = follow()
  await expect.poll(() => streams.length).toBe(1)
  streams[0]!.hear(aPage("cd", 4))
  hide()
  expect(streams[0]!.isOpen).toBe(false)
  follow()
  // The first stream goes on from 2, where the queried page ended, and the second from 4, after
  // the page that came before hiding.
  await expect.poll(() => streams.map(({ cursor }) => cursor)).toEqual([2, 4])
  expect(reads).toHaveLength(1)
  // The snapshot may still wait for the pause between two tellings, so only the text of the first
  // page is sure to be in it.
  expect(describe(output.getSnapshot().output)).toContain("ab")
})

const add = (state: ProcessOutputState, text: string, end: number) =>
  reduceBackgroundProcessOutput(state, { type: "page", page: aPage(text, end) })

it("gives the same for the same, though later output is written behind the earlier one", () => {
  const first = add({ status: "loading" }, "abc", 3)
  const second = add(first, "d", 4)
  // "ef" goes into the room behind "abcd". "xy" continues the same state, finds that room taken
  // and must get memory of its own, or it would overwrite "ef".
  const states = [add(second, "ef", 6), add(second, "xy", 6), second, add(first, "z", 4), first]
  expect(states.map(describe)).toEqual([
    "0-6 abcdef",
    "0-6 abcdxy",
    "0-4 abcd",
    "0-4 abcz",
    "0-3 abc"
  ])
})

it("lets the text begin at the same place for a while, though each new line drops an old one", () => {
  const line = `${"x".repeat(1023)}\n`
  let state: ProcessOutputState = { status: "loading" }
  const lengths = Array.from({ length: 320 }, (_, number) => {
    state = add(state, line, (number + 1) * line.length)
    return readOutputText(state).length
  })
  // The first length is compared with 0 and so never counts as shorter.
  const shorter = lengths.filter((length, number) => length < (lengths[number - 1] ?? 0))
  // Of 320 KiB, 64 no longer fit. The text moves its start in steps of 32 KiB, so it becomes
  // shorter twice and not with each of the last 64 lines.
  expect(shorter).toHaveLength(2)
  expect(Math.min(...shorter)).toBeGreaterThan(0.8 * LIMIT)
})
