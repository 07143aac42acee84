/*
 * Checks the room's helpers by calling them directly, without mounting a component: which posts a
 * viewer gets, which rows join, where the line for new posts falls, and how titles, composer text,
 * paths, times and folders come out. The post factory and later share one base moment, noon on 1
 * June 2026 in local time, so a case names only what differs from it.
 */
import { describe, expect, it } from "vitest"
import { pathBeside } from "../../bots/documents/index.ts"
import { mentionToken, type RoomPost } from "../../bots/projects/index.ts"
import { EMPTY_SLASH_NODE_ATTRS } from "../../talk/composer/index.ts"
import { mentionAttrs, roomTextOfMessage } from "./composer/roomTextOfMessage.ts"
import { whenLabel } from "./overview/lastLineOf.ts"
import { postTitle, shortPostTitle } from "./room/postTitle.ts"
import { firstNewPostId, roomItems } from "./room/roomItems.ts"
import { joinsRun, viewerRows } from "./room/viewerRows.ts"
import { listFolder } from "./tabs/DriveTab.tsx"

const nora = { kind: "person", id: "nora" } as const
/**
 * The id doubles as the text, and change is spread last so that it overrides any default. Without
 * a change this is a sent post by Nora that everybody can see.
 */
const post = (id: string, change: Partial<RoomPost> = {}): RoomPost => ({
  id,
  projectId: "regatta",
  parentId: null,
  author: nora,
  createdAt: new Date(2026, 5, 1, 12).toISOString(),
  title: null,
  text: id,
  forAgents: null,
  reactions: [],
  thread: null,
  visibleTo: null,
  apps: [],
  files: [],
  delivery: "sent",
  ...change
})
/**
 * Date carries minutes over the hour: later(-1) is 11:59 and later(24 * 60) is noon on the next
 * day.
 */
const later = (minutes: number): string => new Date(2026, 5, 1, 12, minutes).toISOString()

it("shows private posts to whom they are for, until they put them away", () => {
  const posts = [
    post("a", { visibleTo: "nora" }),
    post("b", { visibleTo: "idris" }),
    post("c", { visibleTo: "nora" }),
    post("d"),
    post("e", { visibleTo: "nora" }),
    post("f", { visibleTo: "nora" })
  ]
  // b is for somebody else and f has been put away, so both go. Each private post maps to the
  // first of its run: c joins a because the b between them isn't shown, while the public d makes e
  // start a run of its own.
  const { shown, privateGroupOf } = viewerRows(posts, "nora", new Set(["f"]))
  expect(shown.map(({ id }) => id).join("")).toBe("acde")
  expect([...privateGroupOf]).toEqual([
    ["a", "a"],
    ["c", "a"],
    ["e", "e"]
  ])
})

describe("a post goes on where its author has just written", () => {
  it.each([
    ["a moment later", {}, true],
    ["after a long pause", { createdAt: later(6) }, false],
    ["before it, by another clock", { createdAt: later(-1) }, false],
    ["with a title", { title: "News" }, false],
    ["from a channel", { origin: { name: "#harbour", url: null } }, false],
    ["by somebody else", { author: { kind: "lead" } }, false],
    ["for one person", { visibleTo: "nora" }, false]
  ] as const)("%s", (_, change, joins) => {
    // The second post comes one minute after the first unless change moves it, so each case that
    // expects false breaks a single condition.
    expect(joinsRun(post("a"), post("b", { createdAt: later(1), ...change }))).toBe(joins)
  })

  it("but not on the next day, or below the line for what is new", () => {
    const posts = [post("a"), post("b"), post("c"), post("d", { createdAt: later(24 * 60) })]
    // b and c share author and moment, yet c isn't continued because the line for what is new
    // stands between them. d falls on the next day, so it gets a day mark and starts afresh as
    // well.
    const items = roomItems({ posts, privateGroupOf: new Map(), firstNewId: "c" })
    expect(items.map((item) => (item.kind === "post" ? item.isContinued : item.kind))).toEqual([
      "day",
      false,
      true,
      "new",
      false,
      "day",
      false
    ])
  })
})

it("marks what others have written while the viewer was away", () => {
  const lead = { kind: "lead" } as const
  const posts = [
    post("a", { author: lead }),
    post("b", { createdAt: later(2) }),
    post("c", { createdAt: later(3), author: lead }),
    post("d", { createdAt: later(9), author: lead })
  ]
  const first = (readAt: string | null, cameAt: string) =>
    firstNewPostId(posts, { readAt, cameAt: Date.parse(cameAt) }, "nora")
  // Read up to 12:00, came at 12:05: a is already read, b is the viewer's own and d arrived after
  // the viewer did, which leaves c from 12:03.
  expect(first(later(0), later(5))).toBe("c")
  // Having read up to 12:03 covers c itself, and d is still too late to count, so there is no
  // line.
  expect(first(later(3), later(5))).toBeNull()
  // Without a time of last reading nothing is marked, however many posts there are.
  expect(first(null, later(5))).toBeNull()
})

it("names posts by their title, their first words or their file", () => {
  const name = (change: Partial<RoomPost>) => postTitle(post("a", change), () => "Nora")
  expect(name({ title: " News " })).toBe("News")
  expect(name({ text: `**Ask** ${mentionToken(nora)} for it` })).toBe("Ask Nora for it")
  // Nine words are cut to eight, with an ellipsis for the rest.
  expect(name({ text: "1 2 3 4 5 6 7 8 9" })).toBe("1 2 3 4 5 6 7 8…")
  // Text of blanks alone counts as no text, so the file's name steps in.
  expect(name({ text: " ", files: [{ uri: "x", name: "plan.md" }] })).toBe("plan.md")
  // The short form drops the leading emoji and the closing full stop.
  expect(shortPostTitle(post("a", { title: "🚀 Launch." }), () => "")).toBe("Launch")
})

/**
 * A mention sits in the composer as a slash node, with attributes made from its token and the
 * label people see.
 */
const chip = (token: string, label: string) =>
  ({ type: "slash", content: mentionAttrs(token, label) }) as const
const text = (content: string) => ({ type: "text", content }) as const

describe("what stands in a composer", () => {
  const idris = mentionToken({ kind: "person", id: "idris" })

  it("calls those who were chosen, and nobody by what was typed", () => {
    // The typed call gets a tilde, which keeps it from calling anybody. The chip whose token holds
    // two calls instead of one falls back to its label. Spaces are put between neighbouring chips
    // and before a word, but not before the full stop.
    expect(
      roomTextOfMessage([
        text("Ask "),
        chip(idris, "@Idris"),
        chip(idris, "@Idris"),
        text("and <!here>"),
        chip("<!here> <!here>", "@everybody"),
        text(".")
      ])
    ).toBe(`Ask ${idris} ${idris} and <~!here>@everybody.`)
  })

  it("is nothing without words and mentions", () => {
    const skill = {
      type: "slash",
      content: { ...EMPTY_SLASH_NODE_ATTRS, subType: "skill" }
    } as const
    // A skill chip is no mention, so together with a blank it leaves an empty string.
    expect(roomTextOfMessage([skill, text(" ")])).toBe("")
  })
})

it.each([
  ["plans/a.md", "../b%20c.md#x", "b c.md"],
  ["a.md", "pictures/./b.png", "pictures/b.png"],
  ["a.md", "../b.md", null],
  ["a.md", "https://a.test/b.png", null],
  ["a.md", "/b.md", null],
  [null, "b.md", null]
])("finds beside %s the file %s", (document, address, path) => {
  // Addresses are resolved from the document's folder: ../b%20c.md#x beside plans/a.md climbs to
  // the root, loses its fragment and has its space decoded. Climbing above the root, a full
  // address, a leading slash or no document at all gives null.
  expect(pathBeside(document, address)).toBe(path)
})

it.each([
  [1, "08:00"],
  [10, "Tue"],
  [5 * 24, "Fri"],
  [6 * 24, "Apr 30"]
])("says of a post from %i hours ago %j", (hours, label) => {
  // This is a Wednesday. One hour back is the same day and shows the time, ten hours back is 23:00
  // on Tuesday, five days back still gets its weekday, and six days back turns into a date.
  const now = Date.parse("2026-05-06T09:00:00Z")
  const style = { locale: "en", timeZone: "UTC" }
  expect(whenLabel(now - hours * 60 * 60 * 1000, now, style)).toBe(label)
})

it("lists a folder", () => {
  // 9.md must come before 10.md, so numbers in names are compared as numbers. Folder a is listed
  // once although two files lie beneath it.
  const files = ["b.md", "a/c.md", "a/b/d.md", "10.md", "9.md"].map((path) => ({ path }))
  expect(listFolder(files, "")).toEqual({
    folders: ["a"],
    here: [{ path: "9.md" }, { path: "10.md" }, { path: "b.md" }]
  })
  // Only what lies directly in a folder is here: a/b/d.md shows up as the folder b, named without
  // its parent.
  expect(listFolder(files, "a")).toEqual({ folders: ["b"], here: [{ path: "a/c.md" }] })
})
