/*
 * Covers how text moves between a room, markdown and plain words. Most cases go through the real
 * markdown parser with the link transforms of one project, “regatta”, so escaping and parsing are
 * checked together. Links are compared by what their hrefs decode to, because the room's scheme is
 * random and can't be written out here.
 */
import { describe, expect, it } from "vitest"
import { parseMarkdown, type Link, type Paragraph } from "#engines/markdown/index.ts"
import { docToken, escapeRoomText, HERE_TOKEN, mentionToken } from "../room/roomText.ts"
import { answerWordsOf } from "./answerWordsOf.ts"
import { emojiLines } from "./emojiLines.ts"
import { projectDocLinks } from "./projectDocLinks.ts"
import { documentHref, documentPathOfHref, mentionHref, mentionOfHref } from "./roomLinks.ts"
import { roomTextToMarkdown } from "./roomTextToMarkdown.ts"
import { withTitle } from "./withTitle.ts"

/**
 * The slash must be encoded, as segments are split at slashes. Parentheses stay as they are in the
 * href, which is why links are written with angle brackets around it.
 */
const nora = { kind: "person", id: "a/(b)" } as const
const watcher = { kind: "kivet", ownerId: "nora", id: "market-watcher" } as const
/**
 * Looks at the first block only, so the markdown given here has to begin with a paragraph.
 */
const inline = (markdown: string) =>
  (
    parseMarkdown(markdown, { unstable_transforms: projectDocLinks("regatta") })
      .children[0] as Paragraph
  ).children
const linksIn = (markdown: string) =>
  inline(markdown)
    .filter(({ type }) => type === "link")
    .map((node) => (node as Link).url)

describe("links of a room", () => {
  it.each([nora, watcher, { kind: "lead" } as const])("lead back to whom they call: %j", (ref) => {
    expect(mentionOfHref(mentionHref(ref))).toEqual({ kind: "actor", ref })
  })

  it("call nobody who can't be called, and nobody by an address that somebody has written", () => {
    const stranger = { kind: "external", id: "U1", name: "Jóna" } as const
    // Cuts the random prefix out of a real href, so that the broken ones below fail for their own
    // faults and not for a wrong scheme.
    const [prefix = ""] = mentionHref({ kind: "lead" }).split("lead")
    // Each is null for another reason: a kind that can't be called, a kivet without its id, a
    // percent sign that can't be decoded, and no room scheme.
    for (const href of [
      mentionHref(stranger),
      `${prefix}kivet/nora`,
      `${prefix}person/%`,
      "mention/lead"
    ]) {
      expect(mentionOfHref(href)).toBeNull()
    }
  })

  it("stand in a text with the whole names, whatever these hold", () => {
    const text = `Ask ${mentionToken(nora)}${HERE_TOKEN}: ${docToken("plans/[a] b.md")} ${escapeRoomText("<!here>")}`
    // Unescaped, this name would close its link early and bring emphasis and code of its own.
    const nodes = inline(roomTextToMarkdown(text, () => "@N](x) *y* `z"))
    expect(nodes).toMatchObject([
      { type: "text", value: "Ask " },
      { url: mentionHref(nora), children: [{ value: "@N](x) *y* `z" }] },
      { children: [{ value: "@here" }] },
      { value: ": " },
      { url: documentHref("plans/[a] b.md"), children: [{ value: "[a] b.md" }] },
      { value: " " },
      { value: "<!here>" }
    ])
    expect(documentPathOfHref(documentHref("plans/[a] b.md"))).toBe("plans/[a] b.md")
  })
})

describe("what bots write of files", () => {
  // Null stands for a link that remains but opens no document of the project. Code that isn't
  // turned into a link doesn't count at all: of the three parts in the “harbour” case only the
  // first gives an entry.
  it.each([
    ["[the plan](project-file://regatta/a%20b.md 'x')", ["a b.md"]],
    [
      "[the plan](projects/regatta/plans/a.md) and **[more](/projects/regatta/b.md)**",
      ["plans/a.md"]
    ],
    ["Read `projects/regatta/a.md`", ["a.md"]],
    ["[other](project-file://harbour/a.md) `projects/harbour/a.md` `a.md`", [null]],
    ["[`projects/regatta/a.md`](https://a.test)", [null]],
    ["[out](projects/regatta/../../b.md)", [null]]
  ])("opens the project's own: %s", (markdown, paths) => {
    expect(linksIn(markdown).map(documentPathOfHref)).toEqual(paths)
  })

  // Guards against patterns and parsing that slow down out of proportion. The second input is one
  // long line ending in a space, so the pattern for a trailing time has to search it and fail.
  it("is read in time, however many marks stand in it", () => {
    const begin = performance.now()
    linksIn("`[".repeat(50_000))
    emojiLines("- 🎈 1:00 ".repeat(10_000))
    expect(performance.now() - begin).toBeLessThan(2000)
  })
})

// The item within the fence keeps its bullet. “Begin” ends without two spaces because no item
// follows it.
it("shows lists that begin with emojis without bullets", () => {
  const lines = emojiLines("Then:\n- 📣 Tell 10:00\n- 🎈 Begin\n\n```\n- 🎈 x\n```").split("\n")
  expect(lines).toEqual([
    "Then:",
    "",
    expect.stringMatching(/^📣\u{a0}Tell \[10:00\]\(<.*time>\) {2}$/u),
    "🎈\u{a0}Begin",
    "",
    "```",
    "- 🎈 x",
    "```"
  ])
})

// A full stop is added only where the title has no closing mark, and a list needs a blank line
// before it to remain a list.
it.each([
  [" 🚀  Go live", "- a", "**🚀\u{a0}Go live.**\n\n- a"],
  ["Soon…", "We begin", "**Soon…** We begin"],
  [" ", "We begin", "We begin"]
])("puts the title %j before %j", (title, markdown, whole) => {
  expect(withTitle(title, markdown)).toBe(whole)
})

it("gives the plain words of an answer", () => {
  const text = ` ${mentionToken(nora)} reads ${docToken("a/b.md")} `
  expect(answerWordsOf(text, () => "Nora")).toBe("@Nora reads b.md")
})
