/*
 * Holds the helpers that word and decide asks to exact English sentences and results, from
 * splitting a text to counting what waits in a tray. The cases that need texts share one
 * translator built from en.json, so a changed sentence there can fail expectations here. Items
 * come from example factories, and the arguments passed to them override only the fields that a
 * case is about.
 */
import { createTranslator } from "use-intl/core"
import { describe, expect, it } from "vitest"
import type { AppConnection } from "../../../parts/connectors/index.ts"
import texts from "../en.json" with { type: "json" }
import {
  aBrowserStep,
  aHire,
  aLocalSession,
  aMail,
  aQuestion,
  aRight,
  threeQuestions
} from "../examples/items.ts"
import { toCardAnswer, toInboxAnswer, withRecommended, writingQuestionOf } from "./answers.ts"
import {
  alwaysLetMeaning,
  approvalDecisions,
  approvalTaskTitle,
  approvalVerbs,
  primaryChoiceOf
} from "./approvals.ts"
import { connectLinkOf } from "./connectLink.ts"
import { hireAccessOf } from "./hireAccess.ts"
import { trayRowTitle } from "./itemText.ts"
import { outcomeOf, type OutcomeWords } from "./outcomes.ts"
import { sentenceEndOf, splitNoticeText, splitSummary, toInboxText } from "./splitTexts.ts"
import { argumentFieldsOf } from "./toolArguments.ts"
import { asAction } from "./toolWords.ts"
import { chiefSetupsOf, trayWaitingOf } from "./tray.ts"
import type { AskTexts } from "./useAskTexts.ts"

/**
 * The cast goes through unknown because this translator is made outside React, while the helpers
 * are typed by what the hook returns.
 */
const t = createTranslator({
  locale: "en",
  messages: texts,
  namespace: "Bots.asks"
}) as unknown as AskTexts
const bot = "Market watcher"
const connectUrlOf = (name: string) => `/connections/${name}`
/**
 * Strong parts get asterisks, so an expected sentence also pins down what is emphasised.
 */
const say = (words: OutcomeWords) =>
  words.map((part) => (typeof part === "string" ? part : `*${part.strong}*`)).join("")

describe("texts", () => {
  // With a question mark the headline ends there, and the rest keeps its line break as details.
  // Without one the whole text is the headline and details are null.
  it.each([
    [
      "Oysters, too? They are new.\nSince Thursday",
      "Oysters, too?",
      "They are new.\nSince Thursday"
    ],
    ["  Oysters, too?  ", "Oysters, too?", null],
    ["No question. At all", "No question. At all", null]
  ])("finds the question in %j", (text, headline, details) => {
    expect(toInboxText(text)).toEqual({ headline, details })
  })

  // 123 characters. The title keeps 22 words and an ellipsis, the body takes up the other 8 and
  // "end", so the cut falls between words and loses none.
  const long = `${"cod ".repeat(30)}end`
  it.each([
    ["Done. Cod is dearer.", "Done.", "Cod is dearer."],
    ["It costs 3. Or 4", "It costs 3. Or 4", null],
    ["Ask Dr. Berg first. Then go", "Ask Dr. Berg first.", "Then go"],
    [" \n ", "", null],
    ["Title\n\nBody", "Title", "Body"],
    [long, `${"cod ".repeat(22).trimEnd()}…`, `…${"cod ".repeat(8)}end`]
  ])("cuts the notice %j", (text, title, body) => {
    expect(splitNoticeText(text)).toEqual({ title, body })
  })

  // 300,000 characters in which no stop ends a sentence: a search that began anew at each stop
  // would take time growing with the square of the length.
  it("goes once through a long foreign text", () => {
    const text = "A. ".repeat(100_000)
    expect(sentenceEndOf(text)).toBeNull()
    expect(splitSummary("Reads mail. Answers e.g. Idris. Asks.")).toEqual({
      line: "Reads mail",
      rest: "Answers e.g. Idris. Asks."
    })
  })
})

describe("answers", () => {
  const questions = threeQuestions().questions!
  const open = { choice: null, text: "" }

  it("takes only what a question offers", () => {
    // "Monday" is refused as a choice but taken as typed text, trimmed. The second question
    // refuses a typed "13".
    const [day, stalls] = questions
    expect(toInboxAnswer(day!, "Monday", "")).toBeNull()
    expect(toInboxAnswer(stalls!, null, "13")).toBeNull()
    expect(toInboxAnswer(day!, null, " Monday ")).toEqual({ choice: null, text: "Monday" })
  })

  it("is whole once each question has its answer, and a choice beats what was typed before", () => {
    // The third draft is empty, so there is no answer yet and the question to write is at index 2,
    // counted from zero. The first holds both a choice and a text, and its text comes out as null.
    // The later call to with() copies the array and leaves this one as it is.
    const drafts = [{ choice: "Thursday", text: "or Monday" }, { choice: "12", text: "" }, open]
    expect(toCardAnswer(questions, drafts)).toBeNull()
    expect(writingQuestionOf(questions, drafts, null)).toBe(2)
    expect(toCardAnswer(questions, drafts.with(2, { choice: null, text: "Ice" }))?.answers).toEqual(
      [
        { choice: "Thursday", text: null },
        { choice: "12", text: null },
        { choice: null, text: "Ice" }
      ]
    )
  })

  it("takes what is recommended only where nothing was answered", () => {
    // The typed "Monday" stays, the second question gets "12", and the third remains open. Filling
    // again returns null rather than an equal list, which tells that nothing was left to fill.
    const drafts = [{ choice: null, text: "Monday" }, open, open]
    const filled = withRecommended(questions, drafts)
    expect(filled).toEqual([drafts[0], { choice: "12", text: "" }, open])
    expect(withRecommended(questions, filled!)).toBeNull()
  })
})

describe("approvals", () => {
  // An app's name may lead the tool's name, as in the first row, or be absent, as in the second.
  // The last row shows the fallback for a tool without wording of its own: the title names the bot
  // and the app instead of the action.
  it.each([
    ["gmail", "gmail_send_message", "Send an email with Gmail?", "Send"],
    ["gmail", "create_draft", "Write a draft in Gmail?", "Write the draft"],
    ["slack_app", "postMessage", "Write a message in Slack?", "Post"],
    ["google_calendar", "create_event", "Put something into your calendar?", "Allow once"],
    ["github_app", "create_pull_request", "Open a pull request in GitHub?", "Allow once"],
    ["github", "add_issue_comment", "Write a comment in GitHub?", "Allow once"],
    ["notion", "search", "Read pages in Notion?", "Allow once"],
    ["bakery", "bake_bread", "Let Market watcher use Bakery as you?", "Allow once"]
  ])("says what %s %s does", (server, tool, title, allow) => {
    const approval = aMail({ server, tool })
    expect(approvalTaskTitle(approval, bot, t)).toBe(title)
    expect(approvalVerbs(approval, bot, t).allow).toBe(allow)
  })

  // A direction override or a zero-width space would change what a name seems to say without being
  // seen, so each is spelled out as its code point.
  it("shows what is hidden in names", () => {
    expect(approvalTaskTitle(aMail({ server: "bak\u202eery", tool: "x" }), "B\u200bot", t)).toBe(
      "Let B‹U+200B›ot use Bak‹U+202E›ery as you?"
    )
  })

  it("tells what always would mean, and never makes it the main answer", () => {
    const meaning = alwaysLetMeaning(aMail(), bot, t)
    expect(meaning).toBe(
      "Market watcher won’t ask for this any more: send emails with Gmail, to farmers@harbour.example only, whatever they say."
    )
    const words = { hardStop: null, call: null, kivetName: bot, alwaysMeaning: meaning }
    // Only "always_allow" is passed in, yet "allow" comes before it and "deny" after it. Asking
    // for it as the main answer falls back to "allow", whereas "allow_for_thread" below may be the
    // main one.
    const here = approvalDecisions(["always_allow"], { ...words, grantSite: null }, t)
    expect(here.map(({ choice }) => choice)).toEqual(["allow", "always_allow", "deny"])
    expect(primaryChoiceOf("always_allow", here)).toBe("allow")
    // With a site given, the labels name it, so the reach of each grant can be read from its
    // button.
    const onSite = approvalDecisions(
      aBrowserStep().choices,
      { ...words, grantSite: "harbourmarket.example" },
      t
    )
    expect(onSite.map(({ label }) => label)).toEqual([
      "Allow once",
      "Allow on harbourmarket.example for this task",
      "Always allow on harbourmarket.example",
      "Deny"
    ])
    expect(primaryChoiceOf("allow_for_thread", onSite)).toBe("allow_for_thread")
  })

  it("names a right by what it allows", () => {
    expect(approvalTaskTitle(aRight(), bot, t)).toBe(
      "Let Market watcher work in Google Calendar by itself?"
    )
    expect(approvalVerbs({ ...aRight(), tool: "code_sessions" }, null, t).allow).toBe("Let it code")
  })
})

describe("what a tool would get", () => {
  // The fields come as To, Subject, Message although the JSON has them the other way round, and
  // several recipients share one value, a line each.
  it("reads a letter as a letter", () => {
    const letter = { body: "Hello", subject: "Market", to: ["a@b.example", "c@d.example"] }
    expect(argumentFieldsOf(JSON.stringify(letter), null, t)).toEqual([
      { label: "To", value: "a@b.example\nc@d.example" },
      { label: "Subject", value: "Market" },
      { label: "Message", value: "Hello" }
    ])
  })

  // One reason per row for giving up: not an object, nothing in it, not parseable, a hidden
  // character in a key or in a value, nesting, two keys that read as the same words, a number
  // beyond exact integers (it would parse as 9007199254740992), and an empty list.
  it.each([
    "[1]",
    "{}",
    "no JSON",
    '{"a\\u200b":1}',
    '{"a":"x\\u202ey"}',
    '{"a":{"b":1}}',
    '{"a_b":1,"aB":2}',
    '{"a":9007199254740993}',
    '{"a":[]}'
  ])("has no plain words for %s", (json) => {
    expect(argumentFieldsOf(json, null, t)).toBeNull()
  })

  it.each([
    ["send_message", "send a message"],
    ["openIssue", "open an issue"],
    ["delete_notes", "delete notes"],
    ["merge_pr", "merge a pull request"],
    ["constructor", "constructor"]
  ])("says %s as %s", (name, action) => {
    expect(asAction(name)).toBe(action)
  })
})

describe("outcomes", () => {
  // "as const" keeps the status a literal, which the item types need when it is spread into
  // overrides.
  const answered = { status: "answered" } as const
  const closed = { status: "closed" } as const
  // An item that is still open has no outcome and gives an empty text. Of several answers the
  // first is named and the others are counted. A closing reason loses its outer spaces and final
  // stop; " .. " has nothing left after that and reads as if no reason was given, while "expired"
  // has its own sentence.
  it.each([
    [aQuestion(), ""],
    [
      aQuestion({ ...answered, answer: { choice: "No", text: "not yet" } }),
      "You chose *No — not yet*"
    ],
    [aQuestion({ ...answered, answer: { choice: null, text: "Later" } }), "You wrote *“Later”*"],
    [
      threeQuestions({
        ...answered,
        answer: {
          choice: null,
          text: null,
          answers: [
            { choice: "Thursday", text: null },
            { choice: "12", text: null }
          ]
        }
      }),
      "You chose *Thursday* and 1 more answer"
    ],
    [aMail({ status: "dismissed", decision: "deny" }), "Denied"],
    [aQuestion({ status: "dismissed" }), "No answer"],
    [aQuestion({ ...closed, closedReason: " .. " }), "No longer needed"],
    [aQuestion({ ...closed, closedReason: "expired" }), "Nobody has answered in time"],
    [
      aQuestion({ ...closed, closedReason: "Idris has answered it. " }),
      "No longer needed: Idris has answered it"
    ],
    [
      aBrowserStep({ ...answered, decision: "allow", allowedForThread: true }),
      "Allowed on harbourmarket.example for this task"
    ],
    [aHire({ ...answered, answer: { choice: "changes", text: "Daily" } }), "Changes asked for"]
  ])("says how it ended: %#", (item, words) => {
    expect(say(outcomeOf(item, t))).toBe(words)
  })
})

// A built-in connection has no link. Where the server is null the link is the bare path, even for
// "missing", whose connection has a connectUrl. With a known server that connectUrl wins over the
// path made from the name, hence "mail_2" in the last row.
it.each([
  { status: "built_in", server: "web", href: null },
  { status: "unknown", server: "mail", href: "/connections/mail" },
  { status: "unknown", server: null, href: "/connections/" },
  { status: "missing", server: null, href: "/connections/" },
  { status: "ready", server: "mail", href: "/connections/mail_2" }
] as const)("leads to where $server is connected: $status", ({ status, server, href }) => {
  const known = { displayName: "Mail", iconUrl: null }
  // The two shapes are built apart because only the other statuses carry a connectUrl.
  const connection: AppConnection =
    status === "built_in" || status === "unknown"
      ? { ...known, status }
      : { ...known, status, connectUrl: "/connections/mail_2" }
  const app = { server, name: "Mail" }
  expect(connectLinkOf({ app }, connection, connectUrlOf, t)?.href ?? null).toBe(href)
})

it("gives a new bot the rights that its user has chosen", () => {
  const [gmail, github, tides] = aHire().apps
  const none = { levels: {}, suggestions: {} }
  // Suggesting "create_draft" moves it among the allowed tools, and "send_message" still asks. At
  // the level "reads" both lists are empty.
  expect(hireAccessOf(gmail!, { ...none, suggestions: { gmail: ["create_draft"] } })).toEqual({
    kind: "writes",
    level: "asks",
    allowed: ["search_messages", "read_message", "create_draft"],
    asking: ["send_message"]
  })
  expect(hireAccessOf(gmail!, { ...none, levels: { gmail: "reads" } })).toMatchObject({
    allowed: [],
    asking: []
  })
  expect(hireAccessOf(github!, none)).toEqual({ kind: "code_host", allowsCloudCode: false })
  expect(hireAccessOf(tides!, none)).toEqual({ kind: "reads_only" })
})

it("lets the chief carry the setup of new bots", () => {
  // Taken once, so the snooze and the checks below are measured against the same moment.
  const now = Date.now()
  const later = aHire({ snoozedUntil: now + 1000 })
  const chonks = [{ botId: "oska" }, { botId: "post" }, { botId: "new" }]
  const items = [
    { botId: "post", item: aHire() },
    { botId: "new", item: later },
    { botId: "post", item: aMail() }
  ]
  // The setup of "new" is put off for another second: it is missing from the asks but still counts
  // as a draft. The mail isn't a setup and appears in neither.
  expect(chiefSetupsOf(items, { now, chonks })).toEqual({
    asks: [items[0]],
    drafts: new Set(["post", "new"])
  })
  // Both bots share these counts, so only their ids and statuses tell them apart.
  const waitingByKind = {
    questions: 0,
    approvals: 1,
    setup: 1,
    plugins: 0,
    connect: 0,
    projects: 0
  }
  const listed = [
    { botId: "post", status: "available", waitingByKind } as const,
    { botId: "new", status: "unavailable", waitingByKind } as const
  ]
  // The answered session no longer waits, which leaves one ask in the inbox. For "oska" one setup
  // from the listed bots is added, making 2; "post" gets just the 1.
  const inbox = [aQuestion(), aLocalSession({ status: "answered" })]
  expect(trayWaitingOf(inbox, { botId: "oska", now, chonks: listed })).toBe(2)
  expect(trayWaitingOf(inbox, { botId: "post", now, chonks: listed })).toBe(1)
  expect(trayRowTitle(threeQuestions(), bot, t)).toBe("3 questions: Which day suits the market?")
})
