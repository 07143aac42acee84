/*
 * Builds inbox items of each kind for examples. The makers go through anItem, which adds an id,
 * the open status and a time five minutes back, then lays the given fields on top. Most makers
 * take overrides, and these replace whole fields: passing choices or apps swaps the entire list
 * instead of merging it. Items get a new id with each call, so an example that needs the same item
 * twice has to keep it.
 */
import type { InboxItemKind, InboxItemOf } from "#shared/records/bots/InboxItem.ts"

/**
 * What a maker has to provide itself. The four left out are filled in by anItem.
 */
type Fields<Kind extends InboxItemKind> = Omit<
  InboxItemOf<Kind>,
  "kind" | "inboxItemId" | "status" | "createdAt"
>

/**
 * Shared by all kinds and never reset while the module lives. A question followed by a hire gives
 * "question 1" and "hire 2", so ids depend on the order of calls.
 */
let count = 0

/** An open one that came five minutes ago, unless the fields say otherwise. */
export const anItem = <Kind extends InboxItemKind>(
  kind: Kind,
  fields: Fields<Kind> & Partial<InboxItemOf<Kind>>
): InboxItemOf<Kind> =>
  ({
    inboxItemId: `${kind} ${(count += 1)}`,
    kind,
    status: "open",
    createdAt: Date.now() - 5 * 60_000,
    ...fields
  }) as unknown as InboxItemOf<Kind>

/**
 * A single question with Markdown in it. Neither choice sets recommended, so the list marks the
 * first one, and only that one has a description.
 */
export const aQuestion = (fields: Partial<InboxItemOf<"question">> = {}) =>
  anItem("question", {
    question: "Should I watch oysters, too? They are new at **two stalls** since Thursday.",
    choices: [
      { label: "Yes, from tomorrow", description: "Each morning at 7:30, with the others." },
      { label: "No" }
    ],
    allowText: true,
    ...fields
  })

/**
 * Covers three forms in one card: choices with own words, choices alone, and words alone. The last
 * has no choices, so its field is open from the start unless a composer takes the answers.
 */
export const threeQuestions = (fields: Partial<InboxItemOf<"question">> = {}) =>
  anItem("question", {
    questions: [
      {
        question: "Which day suits the market? The ferry goes only on two of them.",
        choices: [{ label: "Thursday" }, { label: "Saturday" }],
        allowText: true
      },
      {
        question: "How many stalls are there?",
        choices: [{ label: "12" }, { label: "20" }],
        allowText: false
      },
      { question: "What else should they know?", choices: [], allowText: true }
    ],
    ...fields
  })

/**
 * With computerAsk set, the card puts its own single choice in place of the empty list here and
 * shows the site above it.
 */
export const aSignIn = (fields: Partial<InboxItemOf<"question">> = {}) =>
  anItem("question", {
    question: "Sign in to harbourmarket.example for me?",
    choices: [],
    allowText: true,
    computerAsk: { reason: "sign_in", site: "harbourmarket.example" },
    ...fields
  })

/**
 * The arguments are a JSON string, not an object. The address in them is the same as in
 * alwaysAllowScope, so an override of one should change the other, too.
 */
export const aMail = (fields: Partial<InboxItemOf<"approval">> = {}) =>
  anItem("approval", {
    source: "connector",
    server: "gmail",
    tool: "send_message",
    reason: "to invite the farmers",
    arguments: JSON.stringify({
      body: "Dear farmers,\n\nthe market is on Thursday, with 20 stalls.",
      subject: "Market on Thursday",
      to: "farmers@harbour.example"
    }),
    choices: ["always_allow"],
    suggested: "always_allow",
    alwaysAllowScope: { noun: "address", value: "farmers@harbour.example" },
    ...fields
  })

/**
 * The site stands in both tool and computer.site, and the label of the field repeats the action.
 * Keep the pairs alike when overriding them.
 */
export const aBrowserStep = (fields: Partial<InboxItemOf<"approval">> = {}) =>
  anItem("approval", {
    source: "connector",
    server: "browser",
    tool: "harbourmarket.example",
    reason: "to book a stall",
    choices: ["always_allow", "allow_for_thread"],
    suggested: "allow",
    computer: {
      site: "harbourmarket.example",
      verb: "fill",
      action: "Name of the stall",
      fields: [{ label: "Name of the stall", value: "Tidewater Studio" }]
    },
    ...fields
  })

/**
 * The prompt ends with U+202E, an invisible mark that turns the direction of the text after it. It
 * shows how a card copes with such a character, so it must survive edits.
 */
export const aLocalSession = (fields: Partial<InboxItemOf<"approval">> = {}) =>
  anItem("approval", {
    source: "code_local",
    choices: ["always_allow"],
    reason: "to see why the tests are slow",
    machine: "Nora’s laptop",
    clientId: "laptop",
    folder: "/home/nora/creamery-shop",
    prompt:
      "Look into /home/nora/creamery-shop and write down in three sentences what is there.\u202e",
    ...fields
  })

/**
 * Takes no overrides. There are no lasting permissions to choose from, only the suggestion to
 * allow it.
 */
export const aCloudSession = () =>
  anItem("approval", {
    source: "code_session",
    tool: "start",
    reason: "to see why the tests are slow",
    choices: [],
    suggested: "allow"
  })

/**
 * The arguments hold a number and a list inside an object, to show values that aren't plain text.
 */
export const aLocalTool = () =>
  anItem("approval", {
    source: "local_tool",
    server: "notes",
    tool: "notes_delete_note",
    machine: "Nora’s laptop",
    arguments: JSON.stringify({ id: 12, filter: { tags: ["old"] } }),
    choices: ["always_allow"]
  })

/**
 * Asks for a level of access along with the tool. It has neither a reason nor arguments.
 */
export const aRight = () =>
  anItem("approval", {
    source: "connector",
    server: "google_calendar",
    tool: "create_event",
    choices: [],
    accessRequest: { level: "own" }
  })

/**
 * The first app has tools on both sides and a reason, the other two have empty lists and no
 * reason. A card thus has to show both forms side by side.
 */
export const aHire = (fields: Partial<InboxItemOf<"hire">> = {}) =>
  anItem("hire", {
    botName: "Post office",
    role: "Answers suppliers",
    summary:
      "Reads the mail of suppliers. Answers what it knows, and asks before it promises anything.",
    fields: [
      { label: "Job", value: "Answer what suppliers ask" },
      { label: "Reports", value: "On Fridays" }
    ],
    apps: [
      {
        server: "gmail",
        name: "Gmail",
        onItsOwn: ["search_messages", "read_message"],
        asksFirst: ["send_message", "create_draft"],
        why: "to answer suppliers"
      },
      { server: "github", name: "GitHub", onItsOwn: [], asksFirst: [] },
      { server: "tides", name: "Tides", onItsOwn: [], asksFirst: [] }
    ],
    ...fields
  })

/**
 * One tool only reads and one changes things, so both values of changesThings appear.
 */
export const aPlugin = (fields: Partial<InboxItemOf<"plugin">> = {}) =>
  anItem("plugin", {
    botName: "Market watcher",
    plugin: {
      pluginId: "tide-tables",
      version: "1",
      name: "Tide tables",
      summary: "Reads when the ferries can land",
      tools: [
        { name: "read_tides", changesThings: false },
        { name: "book_berth", changesThings: true }
      ]
    },
    ...fields
  })

/**
 * The server decides only about the name: null gives "a tide table", and any string gives
 * "Calendar", whichever app it names. For another app, pass app in the fields as well.
 */
export const aConnection = (server: string | null, fields: Partial<InboxItemOf<"connect">> = {}) =>
  anItem("connect", {
    botName: "Oska",
    reason: "to see which meetings clash with the market",
    app: { server, name: server === null ? "a tide table" : "Calendar" },
    ...fields
  })

/**
 * A project with a single member. Overriding project means giving all of its fields again.
 */
export const aProject = (fields: Partial<InboxItemOf<"project">> = {}) =>
  anItem("project", {
    botName: "Oska",
    project: {
      projectId: "market",
      name: "Midsummer market",
      emoji: "🌼",
      goal: "Forty stalls on the quay, and a permit by May",
      memberIds: ["idris"]
    },
    ...fields
  })

/**
 * The text has bold words, a paragraph break and a list, and it comes with a document that can be
 * opened.
 */
export const aNotice = (fields: Partial<InboxItemOf<"notice">> = {}) =>
  anItem("notice", {
    text: "The prices of the week are written down. Cod is **12 %** dearer than last Monday.\n\n- Herring stays where it was.\n- Shrimps are gone.",
    document: "prices.md",
    ...fields
  })
