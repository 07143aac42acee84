/*
 * Checks that a thread's messages stay in order, with none lost or doubled, while replays, older
 * pages and patches arrive in awkward orders. Small builders make messages whose ids are their
 * positions, so that a whole thread can be compared as one short string of ids. The first table
 * tries index shifting alone; the later tests pass the result of one fold on to the next, as a
 * thread that is followed over time would.
 */
import { expect, it } from "vitest"
import type { StatePatch } from "#shared/helpers/state-patch/index.ts"
import type { OlderMessagesPage, ThreadReplay } from "#shared/service/bots/threads.ts"
import type { CodeSessionMessage, CodeSessionState } from "#shared/service/code/messages.ts"
import { emptyStream, type BotThreadStream } from "./BotThreadStream.ts"
import {
  EMPTY_EARLIER_HISTORY,
  nextOlderRequest,
  prependEarlierPage,
  withEarlierHistory
} from "./earlierHistory.ts"
import { foldThreadBatch, prependOlderMessages, readReplay } from "./foldThread.ts"
import { missedRequest, withReplay, type KnownThread } from "./KnownThread.ts"
import { rebasePatches } from "./rebasePatches.ts"

/**
 * The id repeats the position within the session, so messages of two sessions can share an id.
 */
const aMessage = (at: number, sessionId = "now"): CodeSessionMessage => ({
  id: String(at),
  sessionId,
  turn: at,
  role: "assistant",
  status: "complete",
  contentChunks: [{ type: "text", text: `word ${at}` }]
})

/**
 * `end` is left out: 6 and 8 give messages 6 and 7.
 */
const messagesFrom = (first: number, end: number, sessionId?: string): CodeSessionMessage[] =>
  Array.from({ length: end - first }, (_, at) => aMessage(first + at, sessionId))

/**
 * The former session is named only in a replay that begins at 0, since `readReplay` drops it from
 * any other.
 */
const aReplay = (first: number, end: number, sessionId?: string): ThreadReplay => {
  const messages = messagesFrom(first, end, sessionId)
  const value = { status: "waiting", messages, backgroundProcesses: [], subagents: [] } as never
  return {
    firstIndex: first,
    patches: [{ op: "replace", path: "/", value }],
    botEvents: {},
    skippedToolCalls: [],
    ...(first === 0 && { previousSessionId: "before" })
  }
}

/**
 * With no previous session, a page that begins at 0 is where the thread begins.
 */
const aPage = (first: number, end: number, sessionId = "now"): OlderMessagesPage => ({
  sessionId,
  firstIndex: first,
  messages: messagesFrom(first, end, sessionId),
  botEvents: {},
  skippedToolCalls: [],
  previousSessionId: null
})

const idsOf = ({ session }: BotThreadStream): string =>
  session?.messages.map(({ id }) => id).join(" ") ?? ""

type Patch = StatePatch<CodeSessionState>

// `first` is the index expected after all patches, and `paths` are those of the patches that
// remain. With one put in at 2, the start moves from 5 to 6 and that patch is dropped, so 8 then
// becomes 8 - 6 = 2. A move from 6 to 1 leaves only a removal at 6 - 5 = 1.
it.each<{ name: string; patches: Patch[]; first: number; paths: string[] }>([
  {
    name: "a change within a message that is here",
    patches: [{ op: "append", path: "/messages/7/contentChunks/0/text", value: "!" }],
    first: 5,
    paths: ["/messages/2/contentChunks/0/text"]
  },
  {
    name: "a change of one that isn't",
    patches: [{ op: "replace", path: "/messages/3/status", value: "complete" }],
    first: 5,
    paths: []
  },
  {
    name: "one put in before, and what follows it",
    patches: [
      { op: "add", path: "/messages/2", value: null },
      { op: "add", path: "/messages/8", value: null }
    ],
    first: 6,
    paths: ["/messages/2"]
  },
  {
    name: "one taken out before",
    patches: [
      { op: "remove", path: "/messages/0" },
      { op: "remove", path: "/messages/5" }
    ],
    first: 4,
    paths: ["/messages/1"]
  },
  {
    name: "a move within what is here, from and to",
    patches: [{ op: "move", from: "/messages/6", path: "/messages/5" }],
    first: 5,
    paths: ["/messages/1 > /messages/0"]
  },
  {
    name: "a move out of what is here",
    patches: [{ op: "move", from: "/messages/6", path: "/messages/1" }],
    first: 6,
    paths: ["/messages/1"]
  },
  {
    name: "the whole list",
    patches: [{ op: "replace", path: "/messages", value: [] }],
    first: 0,
    paths: ["/messages"]
  },
  {
    name: "something else",
    patches: [{ op: "add", path: "/messages/-", value: null }],
    first: 5,
    paths: ["/messages/-"]
  }
])("counts messages from the first that is here: $name", ({ patches, first, paths }) => {
  const rebased = rebasePatches(5, patches)
  expect(rebased.firstIndex).toBe(first)
  expect(
    rebased.patches.map((patch) => ("from" in patch ? `${patch.from} > ${patch.path}` : patch.path))
  ).toEqual(paths)
})

it("misses, doubles and moves no message when its stream is cut at any point", () => {
  const begun = foldThreadBatch(emptyStream, aReplay(6, 8))
  // The page overlaps at message 6. Only its first 6 - 3 = 3 messages are taken, so 6 isn't
  // doubled.
  const older = prependOlderMessages(begun, aPage(3, 7))
  expect(idsOf(older)).toBe("3 4 5 6 7")
  // After a cut the newest come again, and what was read further back stays.
  const again = foldThreadBatch(older, aReplay(7, 10))
  expect([again.firstIndex, idsOf(again)]).toEqual([3, "3 4 5 6 7 8 9"])
  // The thread has moved on: nothing of the former session may stand beside the new one.
  const moved = foldThreadBatch(again, aReplay(1, 3, "next"))
  expect([moved.firstIndex, idsOf(moved)]).toEqual([1, "1 2"])
  // `toBe` asks for the very same object: a page of session "now" must leave a stream of "next"
  // untouched.
  expect(prependOlderMessages(moved, aPage(0, 3))).toBe(moved)
})

it("reads on in what the thread ran before, page by page, where nothing is open any more", () => {
  const whole = foldThreadBatch(emptyStream, aReplay(0, 2))
  expect(nextOlderRequest(whole, EMPTY_EARLIER_HISTORY)).toEqual({ sessionId: "before" })
  const call = { type: "tool_call", id: "c", name: "bash", isDone: false } as const
  const page = aPage(4, 6, "before")
  const open = { ...page.messages[1]!, status: "generating" as const, contentChunks: [call] }
  const earlier = prependEarlierPage(EMPTY_EARLIER_HISTORY, {
    ...page,
    messages: [page.messages[0]!, open]
  })
  // The oldest page begins at 4, so the rest of that session comes before any session further
  // back.
  expect(nextOlderRequest(whole, earlier)).toEqual({ sessionId: "before", beforeMessageId: "4" })
  const shown = withEarlierHistory(whole, earlier)
  // The session's id goes before the ids of earlier messages, which keeps them apart from those of
  // the present session.
  expect(idsOf(shown)).toBe("before/4 before/5 0 1")
  expect(shown.session!.messages[1]).toMatchObject({
    status: "complete",
    contentChunks: [{ isDone: true, isInterrupted: true }]
  })
  const first = prependEarlierPage(earlier, aPage(0, 4, "before"))
  expect(nextOlderRequest(whole, first)).toBeNull()
})

const tells = ({ stream, earlier }: KnownThread): string =>
  idsOf(withEarlierHistory(stream, earlier))

it("reads what a sleeper has missed, and stays whole where that can't be read", () => {
  const stream = foldThreadBatch(emptyStream, aReplay(1, 4))
  const known = { stream, earlier: EMPTY_EARLIER_HISTORY }
  const fresh = readReplay(aReplay(6, 8))
  // Messages 1 to 3 are here and the replay begins at 6, so 6 - 1 - 3 = 2 are missing: 4 and 5.
  expect(missedRequest(known, fresh)).toEqual({ beforeMessageId: "6", limit: 2 })
  expect(tells(withReplay(known, fresh, aPage(4, 6)))).toBe("1 2 3 4 5 6 7")
  const cutOff = withReplay(known, fresh, null)
  // Without the page, 1 to 3 don't reach up to 6. They are dropped rather than shown with a gap,
  // and can be asked for again from 6 backwards.
  expect([cutOff.stream.firstIndex, tells(cutOff)]).toEqual([6, "6 7"])
  // Asked for before the sleep, this page no longer meets what is here.
  expect(prependOlderMessages(cutOff.stream, aPage(0, 1))).toBe(cutOff.stream)
})

it("goes on behind all that was said when the thread moves to another session", () => {
  const before = prependEarlierPage(EMPTY_EARLIER_HISTORY, aPage(0, 1, "before"))
  const known = { stream: foldThreadBatch(emptyStream, aReplay(0, 3)), earlier: before }
  // Naming "now" as the former session is what makes `missedRequest` ask for the end of that
  // session instead of counting a gap.
  const fresh = readReplay({ ...aReplay(0, 1, "next"), previousSessionId: "now" })
  expect(missedRequest(known, fresh)).toMatchObject({ sessionId: "now" })
  // The page holds 2 to 4, and 0 and 1 come from the old stream. As the joined session then begins
  // at 0, its previous session is the stream's "before", not the page's null, and so the earlier
  // page is kept.
  const moved = withReplay(known, fresh, { ...aPage(2, 5), previousSessionId: null })
  expect(tells(moved)).toBe("before/0 now/0 now/1 now/2 now/3 now/4 0")
  // The next cut changes nothing about it.
  expect(missedRequest(moved, fresh)).toBeNull()
  // The history stays because its last page is of "now", the session that the replay names as the
  // previous one.
  expect(tells(withReplay(moved, fresh, null))).toBe(tells(moved))
  expect(nextOlderRequest(moved.stream, moved.earlier)).toBeNull()
})
