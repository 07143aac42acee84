/*
 * Lays out examples of what bots ask for the gallery, grouped by the kind of ask. Builder
 * functions make the items, and a few shared overrides turn an open item into a settled one. Most
 * groups go through `frame`, which draws the cards in a grid of one or two columns; the list of
 * visited sites is drawn by itself. Beside the open ask, many groups show it while an answer is
 * being sent, after a failure, or once it is answered or closed.
 */
import type { InboxItem, InboxItemOf } from "#shared/records/bots/InboxItem.ts"
import type {
  FramedExample,
  GallerySection
} from "../../base/design-system/gallery/GallerySection.ts"
import { BrowserLines } from "./cards/browser/SiteRow.tsx"
import { ExampleCard, ExamplePage, type ExampleCardProps } from "./examples/ExampleCards.tsx"
import {
  aBrowserStep,
  aCloudSession,
  aConnection,
  aHire,
  aLocalSession,
  aLocalTool,
  aMail,
  anItem,
  aNotice,
  aPlugin,
  aProject,
  aQuestion,
  aRight,
  aSignIn,
  threeQuestions
} from "./examples/items.ts"

/**
 * Takes bare items, or items with card props such as a `state`, so that a plain example needs no
 * wrapping.
 */
const frame = (
  frameHeight: number,
  cards: readonly (InboxItem | ExampleCardProps)[]
): FramedExample => ({
  frameHeight,
  // The items are built once, when the module loads. Drawing the example again uses the same ones,
  // and their ids stay fit to be keys.
  Example: () => (
    <ExamplePage>
      <div className="grid grid-cols-1 items-start gap-x-2 gap-y-6 py-4 min-[800px]:grid-cols-2">
        {cards.map((card) => {
          // Props are told from an item by their `item` field, so this holds as long as no inbox
          // item has a field of that name.
          const props = "item" in card ? card : { item: card }
          return <ExampleCard key={props.item.inboxItemId} {...props} />
        })}
      </div>
    </ExamplePage>
  )
})

/**
 * The last name has 150 characters before "long.example" and no space, to show what a narrow
 * column does with it.
 */
const visits = ["harbourmarket.example", "github.com", `${"very-".repeat(30)}long.example`]

/**
 * One hour before the module was loaded. Spread into an item, it overrides what the builder would
 * give.
 */
const settled = { settledAt: Date.now() - 60 * 60_000 }
/**
 * `as const` keeps the status a literal; as a plain string it wouldn't fit the item's type.
 */
const answered = { ...settled, status: "answered" } as const
const closed = { ...settled, status: "closed" } as const

/**
 * `satisfies` checks the section without widening its type. The last group casts "vote", a kind
 * that the types don't know, to show what becomes of an item from outside the known list.
 */
export default {
  title: "What bots ask",
  examples: {
    "One question": frame(760, [
      aQuestion(),
      { item: aQuestion(), state: "sending" },
      { item: aQuestion(), state: "failed" },
      aSignIn(),
      aQuestion({ ...answered, answer: { choice: "No", text: null } }),
      aQuestion({ ...closed, closedReason: "Idris has answered it." })
    ]),
    "Several questions": frame(760, [
      threeQuestions(),
      threeQuestions({
        ...answered,
        answer: {
          choice: null,
          text: null,
          answers: [
            { choice: "Thursday", text: null },
            { choice: "20", text: null },
            { choice: null, text: "Bring ice" }
          ]
        }
      })
    ]),
    "May it send this?": frame(1100, [
      aMail(),
      { item: aMail(), state: "sending" },
      { item: aMail(), state: "rule_cap" },
      aMail({ ...answered, decision: "allow", alwaysAllowed: true }),
      aMail({ ...settled, status: "dismissed", decision: "deny" })
    ]),
    "May it work on this site?": frame(620, [
      aBrowserStep(),
      aBrowserStep({
        tool: "bank.example",
        computer: { site: "bank.example", verb: "click", action: "Pay", hardStop: "pay" }
      })
    ]),
    "Where its browser was": () => (
      <div className="max-w-60 p-4">
        <BrowserLines visits={visits.map((site) => ({ id: site, site }))} isLive />
      </div>
    ),
    "May it work on this computer?": frame(900, [
      aLocalSession(),
      aLocalSession({ folder: null }),
      aLocalTool(),
      aCloudSession(),
      aLocalSession({ ...answered, decision: "allow" })
    ]),
    "May it do more?": frame(320, [aRight(), { item: aRight(), state: "already_closed" }]),
    "Another bot": frame(1300, [
      aHire(),
      { item: aHire(), state: "hire_access_unsupported" },
      aHire({ ...answered, answer: { choice: "approve", text: null } }),
      aHire({ ...closed, closedReason: "superseded" })
    ]),
    "A plugin": frame(620, [
      aPlugin(),
      { item: aPlugin(), state: "sending" },
      aPlugin({ ...answered, answer: { choice: "discard", text: null } })
    ]),
    "An app to connect": frame(560, [
      aConnection("google_calendar"),
      aConnection("harbour_tides"),
      aConnection(null),
      aConnection("gmail", answered)
    ]),
    "A project": frame(420, [
      aProject(),
      { item: aProject(), state: "sending" },
      aProject(answered)
    ]),
    "News, and what came later": frame(620, [
      aNotice(),
      aNotice(answered),
      anItem("vote" as InboxItemOf<InboxItem["kind"]>["kind"], {})
    ])
  }
} satisfies GallerySection
