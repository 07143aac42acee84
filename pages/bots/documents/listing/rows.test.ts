/*
 * Checks what a list says of its documents: the second line, the folder label, freshness, twins,
 * the names of bots without one, and which rows a tab shows. The fixtures build one place and
 * minimal documents, and each case changes only the fields it is about. The wording comes from the
 * real English texts, so a changed text there fails these cases too.
 */
import { createTranslator } from "use-intl/core"
import { describe, expect, it } from "vitest"
import type { BotDocument } from "#shared/records/bots/BotProject.ts"
import type { DatesCopy } from "../../../parts/schedules/index.ts"
import texts from "../en.json" with { type: "json" }
import { toFolderTree } from "./folderTree.ts"
import type { Place } from "./paths.ts"
import {
  findTwins,
  tabRowsOf,
  toDocumentChange,
  toListedDocument,
  toRowView,
  UNDATED_VERSION,
  unnamedKivetFolderName
} from "./rows.ts"
import { toDocumentsCopy } from "./useDocumentsCopy.ts"

const copy = toDocumentsCopy(
  createTranslator({ locale: "en", messages: texts, namespace: "Bots.documents" }) as never
)
const place: Place = {
  scope: { kind: "all" },
  defaultFolder: "bots/oska/",
  ownerName: "Oska",
  kivetNames: new Map([["market-watcher", "Market watcher"]]),
  kivetNamesKnown: true,
  unavailableKivets: new Set(["hidden-1"]),
  projectNames: new Map([["regatta", "Summer regatta"]]),
  endedKivets: new Map([["post-1", { name: "Posty", endedFor: "no work" }]])
}
const aDocument = (path: string, change: Partial<BotDocument> = {}): BotDocument => ({
  path,
  preview: null,
  updatedAt: null,
  version: "2",
  forYou: null,
  ...change
})
/**
 * The null means that no version was read, so freshness here follows from who shared the document
 * and when it was updated.
 */
const rowOf = (document: BotDocument) => toRowView(document, null, 0, place, copy, {} as DatesCopy)
/**
 * The time 5 is what the freshness and activity cases measure updates against.
 */
const from = (by: string | null, note: string | null) =>
  ({ from: "bot", by, note, sharedAt: 5 }) as const

describe("a document in a list", () => {
  // The second line and the folder label differ on purpose: for another bot the line names the bot
  // alone, while the label goes on to "fish". Without a name in `by`, the owner's is used. What
  // the user added ignores both name and note.
  it.each([
    [aDocument("bots/oska/a.md"), "Not in a folder", null],
    [aDocument("bots/oska/prices/may/a.md"), "In prices/may", "prices/may"],
    [aDocument("bots/market-watcher/fish/a.md"), "With Market watcher", "Market watcher/fish"],
    [aDocument("projects/regatta/plans/a.md"), "In Summer regatta/plans", "Summer regatta/plans"],
    [aDocument("a.md", { forYou: from(null, null) }), "From Oska", null],
    [aDocument("a.md", { forYou: from("Posty", "Read this") }), "Posty: Read this", null],
    [aDocument("a.md", { forYou: { ...from("Nora", "x"), from: "you" } }), "Added by you", null]
  ])("says where $path lies, or who has put it there", (document, meta, folder) => {
    expect(rowOf(document)).toMatchObject({ meta, folder })
  })

  // The document is updated at 4. Shared by the user at 5, it holds nothing newer than they know;
  // shared at 1, it was written in since. From a bot it is new whatever the times.
  it.each([
    [from(null, null), "new"],
    [{ ...from(null, null), from: "you" }, "seen"],
    [{ ...from(null, null), from: "you", sharedAt: 1 }, "changed"]
  ] as const)("shared by %j is %s to who has never opened it", (forYou, freshness) => {
    expect(rowOf(aDocument("a.md", { updatedAt: 4, forYou }))).toMatchObject({ freshness })
  })

  // Both files in bots/oska shorten to "bots/oska/a" and are twins. The one in b keeps another
  // folder in its shortened path, so the same file name doesn't matter.
  it("shows its ending beside one that has nothing else of its own", () => {
    const paths = ["bots/oska/a.md", "bots/oska/a.csv", "bots/oska/b/a.md"]
    expect(paths.map(findTwins(paths.map((path) => aDocument(path))))).toEqual([true, true, false])
  })

  it("belongs to another bot only where all bots' documents are", () => {
    const document = aDocument("bots/market-watcher/a.md", { forYou: from(null, null) })
    // Without an update time, activity falls back to the time of sharing, 5.
    expect(rowOf(document)).toMatchObject({
      kivet: { botId: "market-watcher", name: "Market watcher" },
      isForYou: true,
      activityAt: 5
    })
  })
})

// The order of lookups shows here: unavailable first, then ended, then the id itself. The last one
// loses its six hex digits, and is called gone only because the names of bots are known in this
// place.
it.each([
  ["hidden-1", "Another bot"],
  ["post-1", "Posty (ended: no work)"],
  ["price-book-a1b2c3", "Price book (gone)"]
])("names the folder of %s", (botId, name) => {
  expect(unnamedKivetFolderName(botId, place, copy)).toBe(name)
})

it("tells whether a shown document has changed", () => {
  const scope = { kind: "kivet", folder: "bots/oska/" } as const
  const listing = { scope, forYou: [aDocument("bots/oska/a.md")], others: [] }
  const changeOf = (path: string, shown: string) =>
    toDocumentChange(toListedDocument(listing, path), shown)
  // An undated version matches whichever is listed. A missing path counts as gone only inside the
  // listing's scope; bots/post lies outside of it, so nothing can be told and "none" is the
  // answer.
  expect([
    changeOf("bots/oska/a.md", "2"),
    changeOf("bots/oska/a.md", "1"),
    changeOf("bots/oska/a.md", UNDATED_VERSION),
    changeOf("bots/oska/b.md", "1"),
    changeOf("bots/post/b.md", "1")
  ]).toEqual(["none", "changed", "none", "gone", "none"])
})

// "bots/oska/ab" must not pass for "a": whole steps are compared, "/ab" against "/a", not the
// beginnings of paths.
it("lists what lies in the open folder, and deeper", () => {
  const paths = ["bots/oska/a/1.md", "bots/oska/a/b/2.md", "bots/oska/ab/3.md", "bots/oska/4.md"]
  const [first, ...others] = paths.map((path) => aDocument(path))
  const listing = { scope: place.scope, forYou: [first!], others }
  const open = { path: [{ kind: "folder", name: "a" }] as const, place }
  const listed = (tab: "for_you" | "all") => tabRowsOf(listing, tab, open).map(({ path }) => path)
  expect([listed("for_you"), listed("all")]).toEqual([paths.slice(0, 1), paths.slice(0, 2)])
})

it("calls the folder of a project by its name, also when only folders lie in it", () => {
  // Only the deepest folder is given, so the two above it have to come from its path.
  const listing = { folders: ["projects/regatta/plans"], forYou: [], others: [] }
  expect(toFolderTree(listing, place, "Documents", copy).folders).toMatchObject([
    { name: "Projects", folders: [{ name: "Summer regatta", project: "regatta" }] }
  ])
})
