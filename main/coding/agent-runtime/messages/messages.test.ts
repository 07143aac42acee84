/*
 * Checks how a public state is read as a transcript: which entries share an answer, what becomes
 * of retried drafts and errors, which records keep their identity, and how parts are numbered.
 * Further cases cover the display content of a user and the files that messages name. States are
 * written in wire form and brought through the replica to the public form before they are read,
 * and most transcripts are compared as short outlines.
 */
import { expect, it } from "vitest"
import type { AppServerHistoryEntry } from "#shared/desktop/agent-runtime/entries.ts"
import type { CodeSessionMessage } from "#shared/service/code/messages.ts"
import { anEntry, aState } from "../fixtures/aState.ts"
import { anEffect } from "../fixtures/entries.ts"
import { publicStateFromReplica } from "../replica/publicState.ts"
import { replicaStateFromWire } from "../replica/replicaStateFromWire.ts"
import { createCodeTurnAssigner } from "./createCodeTurnAssigner.ts"
import { displayContentChunks } from "./displayContentChunks.ts"
import {
  messageResourcesFromAppServerState,
  messageResourcesMissingFrom
} from "./messageResources.ts"
import { messagesFromAppServerState } from "./messagesFromAppServerState.ts"

const publicOf = (state: Parameters<typeof aState>[0]) =>
  publicStateFromReplica(replicaStateFromWire(aState(state)))

const t1 = { turnId: "t1" }
/**
 * The id is also the text, so an outline can name the entry.
 */
const question = (id: string, createdAt: number, source?: string) =>
  anEntry(id, id, { role: "user", createdAt, ...t1, ...(source && { source }) })
/**
 * The fields are spread last, so a case can replace any default.
 */
const answer = (id: string, createdAt: number, fields = {}) =>
  anEntry(id, id, { createdAt, updatedAt: createdAt, ...t1, ...fields })
const step = (id: string, createdAt: number, updatedAt: number) =>
  anEffect(id, "shell", { input: { command: id }, createdAt, updatedAt, ...t1 })

/** "q: a b" for each question with what stands in its answer. */
const outline = (messages: readonly CodeSessionMessage[]) =>
  messages.map(({ role, contentChunks }) => {
    // A text shows its words, any other chunk its id, and one without an id its type.
    const names = contentChunks.map((chunk) =>
      chunk.type === "text" ? chunk.text : "id" in chunk ? chunk.id : chunk.type
    )
    return `${role === "user" ? "> " : ""}${names.join(" ")}`
  })

// In the first case s1 runs from 3 to 9 and the steer comes at 5. Though s2 begins at 6, it still
// stands before the steer, and only "well" at 10 comes after it. In the second case nothing has
// been answered when the steer comes at 2, so "a" goes to the first question and "b" to the steer.
// All of these entries belong to t1, so the runtime's turn alone does not tell where an answer
// ends.
it.each<{ when: string; history: AppServerHistoryEntry[]; shown: string[] }>([
  {
    when: "a steer comes while a step runs",
    history: [
      question("q", 1),
      answer("look", 2),
      step("s1", 3, 9),
      question("steer", 5, "turn_steer"),
      step("s2", 6, 7),
      answer("well", 10)
    ],
    shown: ["> q", "look s1 s2", "> steer", "well"]
  },
  {
    when: "a steer comes before anything was answered",
    history: [question("q", 1), question("steer", 2, "turn_steer"), answer("a", 3), answer("b", 4)],
    shown: ["> q", "a", "> steer", "b"]
  },
  {
    when: "a steer comes between two steps",
    history: [
      question("q", 1),
      step("s1", 2, 3),
      question("steer", 4, "turn_steer"),
      step("s2", 5, 6)
    ],
    shown: ["> q", "s1", "> steer", "s2"]
  },
  {
    when: "nobody has asked",
    history: [answer("a", 1), answer("b", 2), anEntry("c", "c", { turnId: "t2", createdAt: 3 })],
    shown: ["a b", "c"]
  },
  {
    when: "an attempt was made again",
    history: [question("q", 1), answer("draft", 2, { isRetriedDraft: true }), answer("final", 3)],
    shown: ["> q", "final"]
  }
])("reads right when $when", ({ history, shown }) => {
  expect(outline(messagesFromAppServerState(publicOf({ history })))).toEqual(shown)
})

it("keeps the last attempt of a turn that still goes on, and drops that of one that failed", () => {
  const history = [question("q", 1), answer("draft", 2, { isRetriedDraft: true })]
  const turn = { id: "t1", startedAt: 1, inputEntryId: "q" }
  const error = { code: "rate_limited", message: "Too much" }
  // The draft is marked as retried, but no later attempt has come and the turn still goes on, so
  // it stays in sight.
  const ongoing = publicOf({ history, turns: [{ ...turn, status: "in_progress" }] })
  expect(outline(messagesFromAppServerState(ongoing))).toEqual(["> q", "draft"])
  // Once the turn has failed the draft goes, and the answer remains without chunks because it has
  // an error to tell.
  const failed = { history, turns: [{ ...turn, status: "failed" as const, error }] }
  expect(messagesFromAppServerState(publicOf(failed))[1]).toMatchObject({
    contentChunks: [],
    turnError: error,
    turnId: "t1"
  })
  // A retried turn does not tell its error any more. With neither chunks nor an end there is no
  // answer at all, and the question stands alone.
  const retried = publicOf({ ...failed, session: { retriedTurnIds: ["t1"] } })
  expect(outline(messagesFromAppServerState(retried))).toEqual(["> q"])
})

it("gives the same records for what has not changed, numbered the same from any place on", () => {
  const history = [question("q1", 1), answer("a1", 2), question("q2", 3), answer("a2", 4)]
  // Both questions belong to t1, which is running, yet only the last answer counts as generating.
  const first = publicOf({ history, session: { status: { type: "running", activeTurnId: "t1" } } })
  const before = messagesFromAppServerState(first, "code")
  expect(before.map(({ status }) => status)).toEqual([
    "complete",
    "complete",
    "complete",
    "generating"
  ])
  // Emptying the turns leaves the entries, their numbers and the session id as they were, so the
  // message is the same object. An answer is put together on each read, which is why its chunk is
  // compared and not the answer itself.
  const after = messagesFromAppServerState({ ...first, turns: [] }, "code", before[2]!.turn)
  expect(after[0]).toBe(before[2])
  expect(after[1]!.contentChunks[0]).toBe(before[3]!.contentChunks[0])
  // A record carries its session id, so another id has to give another record.
  expect(messagesFromAppServerState(first, "other")[2]).not.toBe(before[2])
  // The window now begins at q2, whose time 3 gives 3000, just as when q1 was read before it.
  const later = publicOf({ history: history.slice(2), historyBeforeCursor: "q2" })
  expect(messagesFromAppServerState(later)[0]!.turn).toBe(before[2]!.turn)
})

it("numbers parts by their times, and never backwards", () => {
  const assign = createCodeTurnAssigner()
  // "b" shares the millisecond of "a" and gets 5001. "c" has an earlier time but still goes on to
  // 5002. "a" is known and keeps 5000 whatever time comes with it, and for "d" the clock is ahead
  // again with 6000.
  expect([assign("a", 5), assign("b", 5), assign("c", 1), assign("a", 9), assign("d", 6)]).toEqual([
    5000, 5001, 5002, 5000, 6000
  ])
})

const file = {
  type: "attachment",
  fileId: "f1",
  name: "a.pdf",
  mimeType: "application/pdf",
  size: 3
}
const mention = { type: "plugin_mention", name: "git", displayName: "Git" }
const text = (words: string) => ({ type: "text", text: words })
// Neighbouring texts "a" and "b" become "ab", while the mention parts them from "c". No parts at
// all give one empty text.
it.each([
  { parts: [], chunks: [text("")] },
  { parts: [file], chunks: [{ type: "resource_id", subType: "attachment", id: "f1" }] },
  { parts: [text("a"), text("b"), mention, text("c")], chunks: [text("ab"), mention, text("c")] }
])("shows $parts as the user wrote it", ({ parts, chunks }) => {
  expect(displayContentChunks(parts)).toEqual(chunks)
})

it("finds the files of messages, also of those that wait", async () => {
  // f1 lies in a message of the history, f2 in the annotation of a queued entry, and f3 nowhere.
  const userDisplayContent = { version: 1, host: "oska-desktop", content: [file] }
  const waiting = { ...userDisplayContent, content: [{ ...file, fileId: "f2" }] }
  const annotations = { "oska.userDisplayContent": waiting }
  const state = publicOf({
    history: [anEntry("q", "q", { role: "user", userDisplayContent })],
    turnQueue: {
      paused: false,
      items: [{ id: "i", entries: [{ role: "user", content: [], annotations }] }]
    }
  })
  const resources = [
    ...["f1", "f2", "f3"].map((id) => ({ id, target: "attachment" as const })),
    { id: "c1", target: "connector" as const },
    { type: "resource_link" as const, uri: "file:///a" }
  ]
  // The callback has a url for any id, so f3 can be unavailable only because the state does not
  // know it.
  const found = await messageResourcesFromAppServerState(state, resources, async (id) => `/${id}`)
  const display = { name: "a.pdf", mimeType: "application/pdf", size: 3 }
  expect(found).toEqual({
    f1: { kind: "attachment", id: "f1", status: "available", url: "/f1", display },
    f2: { kind: "attachment", id: "f2", status: "available", url: "/f2", display },
    f3: { kind: "attachment", id: "f3", status: "unavailable" },
    c1: { kind: "connector", id: "c1", status: "unavailable" },
    "file:///a": { kind: "attachment", id: "file:///a", status: "unavailable" }
  })
  // Only f3 is missing: the connector and the link are not files to look for in older history.
  expect(messageResourcesMissingFrom(state, resources)).toEqual([resources[2]])
  const withoutUrls = await messageResourcesFromAppServerState(state, resources)
  expect(withoutUrls["f1"]).toMatchObject({ status: "unavailable" })
})
