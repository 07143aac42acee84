/*
 * Checks the path a bot's thread takes from messages to what the page shows. Short descriptions of
 * turns become a thread, the thread becomes session items, and these are grouped into wakes and
 * then entries. Folding, day marks, the line for what is new and the rail all work on those
 * entries, while the remaining tests call a single helper for parsing or wording. The builders
 * here hold no state, so the tests can run in any order. Expected ids such as "user-0" or
 * "event-1/0" count the turns of a test from zero, so a turn put in front shifts them.
 */
import { expect, it } from "vitest"
import {
  documentNotes,
  sinceLastWake,
  userFiles,
  wakingEvent
} from "#shared/records/bots/threadEvents.ts"
import { writeNotes } from "#shared/records/bots/writeNotes.ts"
import { answersTagBody } from "./events/answers.ts"
import { toEventRow } from "./events/eventRows.ts"
import { aCall, aText, aThread, copy, reading, type Said } from "./examples/aThread.ts"
import { toSessionItems } from "./items/threadItems.ts"
import { threadsOutcome } from "./items/toolLabels.ts"
import { blocksOf, withLocalTimes, withNotesInline } from "./items/userText.ts"
import { notesOfText } from "./items/userWords.ts"
import { entryOfMessage } from "./reading/entryOfMessage.ts"
import { foldAppRuns, foldQuietRuns, withDayMarks } from "./rows/entries.ts"
import { inputRailModel } from "./rows/inputRail.ts"
import { previewText } from "./rows/previewText.ts"
import { entryRow, newLineOf } from "./rows/readRows.ts"
import { toWakeItems } from "./rows/wakeGroups.ts"
import { toThreadEntries } from "./rows/wakes.ts"
import { reportedEndsOf } from "./rows/workers.ts"
import { connectorCallTitle } from "./words/connectorCallTitle.ts"
import { failureWords } from "./words/failureWords.ts"
import { notSentCopy } from "./words/outboxWords.ts"

/**
 * Stops before any grouping, for tests that look at single messages, tool calls or handoffs.
 */
const itemsOf = (...said: readonly Said[]) => toSessionItems(aThread(said), reading)
/**
 * Leaves the entries unfolded and without day marks. Tests apply those steps themselves and can
 * compare ids from before and after.
 */
const entriesOf = (...said: readonly Said[]) =>
  toThreadEntries(toWakeItems(itemsOf(...said)), false)

/**
 * The day stands behind a fixed 0, so only 1 to 9 give a readable date. No user speaks here: a
 * schedule wakes the bot. The default words count as no news, others can make the morning worth
 * showing.
 */
const morning = (day: number, words = "Nothing new."): Said => ({
  at: `2027-01-0${day}T07:30:00Z`,
  events: [wakingEvent({ type: "schedule_fired", name: "Prices" })],
  bot: [aText(words)]
})

it("tells a thread thing by thing: words, work, what was quoted and attached", () => {
  const note = { path: "bots/oska/plan.md", heading: "Stalls", passage: "Forty", note: "Fifty!" }
  const file = { uri: "/api/file/a", name: "map.png", mimeType: "image/png", size: 12 }
  // The rest element catches whatever comes after the third item, so the last expectation proves
  // that two events and four bot parts make no items of their own beyond these three.
  const [question, search, reply, ...others] = itemsOf({
    at: "2027-01-01T08:00:00Z",
    user: "How many?",
    events: [documentNotes([note], true, true), userFiles([file])],
    bot: [
      aText("I look. "),
      aText("One moment."),
      aCall("read_document", { path: "bots/oska/plan.md" }, "Forty stalls"),
      aText("Forty.")
    ]
  })
  // Notes and files come in as separate events but belong to the question they were sent with.
  expect(question).toMatchObject({ text: "How many?", notes: { notes: [note] }, files: [file] })
  expect(search).toMatchObject({ kind: "tool", label: "Read plan.md", isRead: true })
  // The two texts before the tool call are joined as they are, the one after it follows a blank
  // line. The whole reply is one item and comes after the call, though it began before it.
  expect(reply).toMatchObject({ text: "I look. One moment.\n\nForty.", isStreaming: false })
  expect(others).toEqual([])
})

it("reads notes from the bot's own text as they were written, whatever stands in them", () => {
  // Passages and notes hold a dash, quotation marks, a line break and leading spaces, which could
  // be taken for the written form around them. Empty strings and a time of 0 must survive as well.
  const notes = [
    { message: { role: "assistant" as const, at: 0 }, passage: '- document "a"\n> b', note: "" },
    { path: "bots/oska/a b.md", passage: "", note: "  note:\n- message of user" }
  ]
  expect(notesOfText(writeNotes(notes))).toEqual(notes)
})

it("knows which answers belong to which question of a card", () => {
  // Lines without a label of their own carry on the one above. Question 2 has no answer and answer
  // 3 has no question.
  const content = [
    "question 1: Which day?",
    "The ferry goes twice.",
    "answer 1: Saturday",
    "or Sunday",
    "question 2: How many?",
    "answer 3: 12",
    "note: none"
  ].join("\n")
  // Only a complete pair comes out: question 1 and answer 1, each with its second line. The
  // unmatched question and answer leave no trace.
  expect(answersTagBody(content)).toEqual([
    { question: "Which day?\nThe ferry goes twice.", choice: null, text: "Saturday\nor Sunday" }
  ])
})

it("names what happened since the last wake, also what nobody knows yet", () => {
  // The cast lets an event through whose type isn't in the union, as a newer service might send
  // it.
  const row = toEventRow(
    sinceLastWake([
      { type: "connection_changed", app: "Gmail", isConnected: false },
      { type: "local_tool", server: "files", tool: "read", outcome: "ok", isError: true },
      { type: "tide_turned" } as never
    ]),
    reading.chonkNames,
    copy
  )
  expect(row.title).toBe("Since the last wake: 3 events")
  // An unknown event still counts among the three and shows its raw type as title. For the local
  // tool, outcome "ok" with isError set means that the call went through but the tool itself
  // complained.
  expect(row.children!.map(({ title, detail }) => [title, detail])).toEqual([
    ["Gmail is no longer connected", null],
    ["Local tool files · read", "It ran, and reported an error"],
    ["tide_turned", null]
  ])
})

it("hands work over, hears how it ended, and calls a failed start that was tried again no failure", () => {
  const worker = { handle: "prices", title: "Prices of fish" }
  const start = (result?: object) => aCall("start_thread", worker, result)
  // The id and success stand after the spread, so they win over whatever aCall sets, and the two
  // starts can be told apart.
  const failed = { ...start({}), id: "first", success: false } as never
  const items = itemsOf(
    { at: "2027-01-01T08:00:00Z", user: "Go", bot: [failed] },
    { at: "2027-01-01T08:01:00Z", user: "Again", bot: [start({ thread: { id: "t" } })] },
    {
      at: "2027-01-01T08:02:00Z",
      events: [wakingEvent({ type: "worker_result", worker, outcome: "blocked", report: null })]
    }
  )
  const handoffs = items.filter((item) => item.kind === "handoff")
  // The first start failed, but a later one for the same handle worked, so it reads "retried" and
  // has no thread. "done" speaks of the handing over only, not of the work itself.
  expect(handoffs.map(({ status, threadId }) => [status, threadId])).toEqual([
    ["retried", undefined],
    ["done", "t"]
  ])
  // How the work ended is kept apart, under the id of the handoff that really started the thread.
  // The retried one gets no end.
  expect([...reportedEndsOf(items)]).toEqual([[handoffs[1]!.id, "blocked"]])
})

it("folds mornings without news, and marks each day once", () => {
  const entries = entriesOf(
    morning(1),
    morning(2),
    morning(3),
    morning(4, "- Cod went up"),
    morning(5),
    morning(6)
  )
  const folded = foldQuietRuns(entries, null)
  // Mornings 1 to 3 become one entry, the news of day 4 ends the run, and the two quiet mornings
  // after it stay single: 1 + 3 = 4 entries.
  expect(folded.map(({ kind }) => kind)).toEqual(["quiet_runs", "wake", "wake", "wake"])
  // With the second morning's id given, the first entry stays a wake; null above puts nothing in
  // the way of the fold.
  expect(foldQuietRuns(entries, entries[1]!.id)[0]!.kind).toBe("wake")
  // Marks are made from the unfolded entries, so six mornings give six marks, the first day
  // included.
  const marks = withDayMarks(entries, copy.style).filter(({ kind }) => kind === "time_mark")
  expect(marks).toHaveLength(6)
})

/**
 * Empty words leave the text part out altogether, so the bot's turn is then nothing but its tool
 * call.
 */
const useOfApp = (minute: number, words = ""): Said => ({
  at: `2027-01-01T08:0${minute}:00Z`,
  events: [wakingEvent({ type: "app_used", title: "Plan", tool: "choose" })],
  bot: [aCall("market.choose", { stall: minute }, "Taken"), ...(words ? [aText(words)] : [])]
})

it("folds what somebody does in an app, and doesn't call it news", () => {
  const entries = foldAppRuns(
    entriesOf(useOfApp(1), useOfApp(2), useOfApp(3), useOfApp(4, "Stall 4 is dear."))
  )
  expect(entries.map(({ kind }) => kind)).toEqual(["quiet_runs", "wake"])
  // Reading ended before all four uses, yet the line skips the folded ones and goes to the wake in
  // which the bot said something.
  expect(newLineOf(entries.map(entryRow), at("07:00"))!.rowId).toBe(entries[1]!.id)
})

/**
 * Used by the test above as well. That works because test bodies run only after the whole module
 * has been evaluated.
 */
const at = (time: string): number => Date.parse(`2027-01-01T${time}:00Z`)

it("puts the line for what is new where reading has ended", () => {
  const said: Said[] = [
    { at: "2027-01-01T08:00:00Z", user: "Hello", bot: [aText("Good morning.")] },
    { at: "2027-01-01T10:00:00Z", user: "And now?", bot: [aText("Now it rains.")] }
  ]
  const entries = withDayMarks(entriesOf(...said), copy.style)
  const rows = entries.map(entryRow)
  // 09:00 lies between the two turns, so the line goes to the second. With 07:00 both are new and
  // it goes to the first wake, not to the day mark. At 11:00 nothing is new and there is no line.
  expect(newLineOf(rows, at("09:00"))).toEqual({ rowId: "wake:user-1", onDay: false })
  expect(newLineOf(rows, at("07:00"))).toEqual({ rowId: "wake:user-0", onDay: false })
  expect(newLineOf(rows, at("11:00"))).toBeNull()
  // A preview shows what the bot replied, not what the user wrote.
  expect(inputRailModel(entries, "Oska", null, copy).turns.map(({ preview }) => preview)).toEqual([
    "Good morning.",
    "Now it rains."
  ])
})

it("says what went wrong, and what keeps a message", () => {
  // The question and the reply come first; the turn's error is an item of its own after them.
  const [, , failure] = itemsOf({
    at: "2027-01-01T08:00:00Z",
    user: "Go",
    bot: [aText("…")],
    turnError: { message: "socket hang up", code: "internal_error" }
  })
  expect(failureWords(failure as never, "Oska", copy)).toEqual({
    title: "It didn’t work",
    line: "Oska couldn’t finish this.",
    detail: "socket hang up (internal_error)"
  })
  // The last argument adds the part about earlier messages for an offline thread, but changes
  // nothing for busy threads.
  expect(notSentCopy("thread_offline", "Oska", copy, true)).toBe(
    "your computer is offline, and your earlier messages go first"
  )
  expect(notSentCopy("threads_busy", "Oska", copy, true)).toBe(
    "too many messages are waiting across your threads"
  )
})

it("shows a quote that was copied by the clock of its reader", () => {
  const tokyo = { ...copy, style: { locale: "en", timeZone: "Asia/Tokyo" } }
  const note = { message: { role: "assistant" as const, at: at("20:05") }, passage: "Forty" }
  const [quote] = blocksOf(withNotesInline("Why?", [note], "Oska", copy))
  // The copied quote carries its time in UTC, so the text is the same for everybody; only showing
  // it turns it into local time.
  expect(quote!.text).toBe("Forty\n— Oska’s message of 2027-01-01 20:05 UTC")
  // Tokyo is nine hours ahead: 20:05 on January 1 becomes 5:05 on January 2. The \s is needed
  // because Intl may put a narrow no-break space before AM.
  expect(withLocalTimes(quote!.text, tokyo)).toMatch(
    /^Forty\n— Oska’s message of Sat, Jan 2, 5:05\sAM$/
  )
})

it.each([
  { when: "has a name", displayName: "Tide table", title: "Tide table · Search files" },
  {
    when: "gives its id for its name",
    displayName: "google_drive",
    title: "Google Drive · Search files"
  },
  { when: "has none", displayName: null, title: "Google Drive · Search files" }
])("says what happens in an app that $when", ({ displayName, title }) => {
  // The tool's name repeats the app's id, and the title drops that prefix:
  // "google_drive_search_files" leaves "Search files". A display name equal to the id counts as
  // none, so the id is made readable instead.
  const call = { id: "google_drive", tool: "google_drive_search_files", iconUrl: null }
  expect(connectorCallTitle({ ...call, displayName })).toBe(title)
})

it("calls a thread by its title where it says why that can't be archived", () => {
  // The failure knows only the handle, within straight quotes. The title has to come from the
  // context that is passed along.
  const failed = [{ thread: "prices", message: 'The thread "prices" is at work.' }]
  const outcome = threadsOutcome({ done: [], failed }, reading, copy)
  expect(outcome!.reason).toBe("The thread “Prices of fish” is at work.")
})

it("knows no time where the service gives none that can be read", () => {
  // An unreadable date gives null rather than NaN, and the message is kept.
  expect(itemsOf({ at: "soon", user: "Hello" })).toMatchObject([{ text: "Hello", at: null }])
})

it("shows the words of a text without its marks", () => {
  // The asterisks within the fence must stay, since they are code there and not emphasis; only the
  // fence lines go.
  const text = "## **Prices**\n- see [the list](a.md) and `cod`\n```\n2 * 3 * 4\n```"
  expect(previewText(text)).toBe("Prices\nsee the list and cod\n2 * 3 * 4")
})

it("leads from a quote to its message, and to the answer that its question has got", () => {
  const question = { inboxItemId: "7", question: "Which day?" }
  const answer = { choice: "Saturday", text: null }
  const entries = entriesOf(
    { at: "2027-01-01T08:00:00Z", user: "Hello", bot: [aText("Good morning.")] },
    {
      at: "2027-01-01T08:01:00Z",
      events: [wakingEvent({ type: "inbox_answered", ...question, answer })]
    }
  )
  // One id of a message, one of a wake and one of an ask. The ask itself isn't in the thread, so
  // its id leads to the event that carries the answer for inbox item 7.
  const found = ["user-0", "wake:user-0", "ask:7"].map((id) => entryOfMessage(entries, id)?.id)
  expect(found).toEqual(["user-0", "wake:user-0", "event-1/0"])
})
