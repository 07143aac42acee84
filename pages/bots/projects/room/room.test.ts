/*
 * Checks the texts, posts and project names of a room. send and receive share one table of
 * handles, so a text can go out and come back and be compared with itself. Posts get their id,
 * time and delivery by hand, which makes order and duplicates easy to state. Two tests also take
 * the time, to notice patterns whose cost grows faster than the text.
 */
import { describe, expect, it } from "vitest"
import {
  joinRoomPages,
  localPostOf,
  newMessageId,
  toggleReactionOf,
  withLocalPosts
} from "./posts.ts"
import { projectNameOf } from "./projectNameOf.ts"
import {
  docToken,
  escapeRoomText,
  HERE_TOKEN,
  mentionToken,
  parseRoomText,
  partToPlain,
  roomTextToPlain
} from "./roomText.ts"
import { fromWireText, toWireText } from "./wireText.ts"

const nora = { kind: "person", id: "id-nora" } as const
const bot = { kind: "kivet", ownerId: "id-nora", id: "market-watcher" } as const
const lead = { kind: "lead" } as const
/**
 * Only nora can be called. Her bot needs no entry, since its address is built from her handle:
 * "nora/market-watcher".
 */
const handles = new Map([["id-nora", "nora"]])
const send = (text: string) => toWireText(text, handles, "regatta", () => "someone")
const receive = (text: string, mentions: string[]) => fromWireText(text, mentions, handles)

const resolve = () => ({ name: "Watcher", ownerShortName: "Nora" })

const measure = (length: number): number => {
  // Beginnings of tokens, an escape and an address without gaps, 18 characters for each
  // repetition.
  const text = "<@[<!here>`@nora<~".repeat(length)
  const begin = performance.now()
  const { text: wire } = send(receive(text, ["nora", "lead"]))
  roomTextToPlain(receive(wire, ["nora"]), () => "Nora")
  return performance.now() - begin
}

/**
 * The time becomes createdAt, in milliseconds since 1970, by which withLocalPosts finds a place.
 */
const post = (id: string, time: number, delivery: "sending" | "sent" = "sent") => ({
  ...localPostOf({ projectId: "p", parentId: null, text: "", authorId: "nora" }, time),
  id,
  delivery
})

describe("texts of a room", () => {
  it("go out and come back with the same mentions", () => {
    const text = `${mentionToken(nora)}, ${mentionToken(bot)} and ${mentionToken(lead)}: ${HERE_TOKEN}.`
    const wire = send(text)
    expect(wire).toEqual({
      text: "@nora, @nora/market-watcher and @lead: @here.",
      mentions: ["nora", "nora/market-watcher", "lead", "here"]
    })
    // The owner's address begins the bot's, yet each comes back as its own token, and the last
    // full stop isn't taken for part of "here".
    expect(receive(wire.text, wire.mentions)).toBe(text)
  })

  it("call nobody by what somebody has typed or what came from outside", () => {
    for (const typed of ["<!here> <@lead> <@p:id-nora>", "<~@lead>", "a < b <", "<#notes.md>"]) {
      const text = escapeRoomText(typed)
      expect(parseRoomText(text)).toEqual([{ kind: "text", text: typed }])
      expect(send(text)).toEqual({ text: typed, mentions: [] })
      expect(parseRoomText(receive(typed, []))).toEqual([{ kind: "text", text: typed }])
    }
    expect(receive("@nora @nora.lindqvist nora@nora. @hereby", ["nora"])).toBe(
      `${mentionToken(nora)} @nora.lindqvist nora${mentionToken(nora)}. @hereby`
    )
  })

  it("name whom posts can't call, and link to the project's documents", () => {
    const stranger = mentionToken({ kind: "person", id: "stranger" })
    // Brackets get a backslash in the link's name and percent codes in its address. Each folder is
    // encoded by itself, so the slashes stay.
    expect(send(`${stranger} reads ${docToken("plans/[a] b.md")}`)).toEqual({
      text: String.raw`@someone reads [\[a\] b.md](project-file://regatta/plans/%5Ba%5D%20b.md)`,
      mentions: []
    })
  })

  it("are plain for people and for bots", () => {
    const text = `**Ask** ${mentionToken(bot)}${docToken("a/b.md")}`
    expect(roomTextToPlain(text, resolve)).toBe("Ask @Watcher · Norab.md")
    const part = { kind: "mention", target: bot } as const
    // With an owner's name, forAgents outranks asNames, and the "@" stays.
    expect(partToPlain(part, resolve, { forAgents: true, asNames: true })).toBe(
      "@Watcher (Nora's Kivet)"
    )
    expect(partToPlain(part, () => "Watcher", { asNames: true })).toBe("Watcher")
  })

  it("take twice the time for twice the length, whatever stands in them", () => {
    // The time of this first run is dropped, so that warming up doesn't count in the comparison.
    measure(3000)
    // Ten times the text may take thirty times as long and 50 ms more. Growth with the square
    // would come to about a hundred times.
    expect(measure(60_000)).toBeLessThan(30 * measure(6000) + 50)
  })
})

const ids = (posts: readonly { readonly id: string }[]) => posts.map(({ id }) => id).join("")

describe("posts", () => {
  it("have ids that sort by their time", () => {
    // The first twelve hex digits are the time; the version 7 and the variant follow, and the rest
    // is random.
    expect(newMessageId(0x0192f0c47a10)).toMatch(
      /^0192f0c4-7a10-7[\da-f]{3}-[89ab][\da-f]{3}-[\da-f]{12}$/
    )
    expect(newMessageId(2) > newMessageId(1)).toBe(true)
  })

  it("stay in their place while they are on their way, and stand there once", () => {
    const fresh = [post("a", 1), post("b", 2), post("c", 3)]
    const cached = [post("x", 2, "sending"), post("c", 3, "sending"), post("old", 0)]
    // "x" goes behind "b", as only a later time stops it. "c" is listed already, and "old" was
    // sent but is no longer listed, so both cached ones are left out.
    expect(ids(withLocalPosts(fresh, cached))).toBe("abxc")
    expect(withLocalPosts(fresh, [])).toBe(fresh)
  })

  it("join page by page", () => {
    const newer = { messages: [post("b", 2), post("c", 3)], olderCursor: "b" }
    const older = { messages: [post("a", 1), post("b", 2)], olderCursor: null }
    expect(joinRoomPages(older, newer)).toMatchObject({ olderCursor: null })
    expect(ids(joinRoomPages(older, newer).messages)).toBe("abc")
    // An empty older page still hands on its cursor; otherwise "b" would be asked for again.
    expect(joinRoomPages({ messages: [], olderCursor: null }, newer).olderCursor).toBeNull()
  })

  it("lose a reaction that nobody shares any more", () => {
    const liked = toggleReactionOf(post("a", 1), "👍", nora)
    expect(toggleReactionOf(liked, "👍", lead).reactions).toEqual([
      { emoji: "👍", by: [nora, lead] }
    ])
    expect(toggleReactionOf(liked, "👍", nora).reactions).toEqual([])
  })
})

// The dots of "Dr." and "v2.5" and the colon of "10:30" end no clause, and leading dots are
// skipped for want of words. The long sentence is cut at the space at index 40, so exactly 40
// characters stay.
it.each([
  [
    `Plan the midsummer market with ${mentionToken(nora)} and ${mentionToken(lead)}. Soon.`,
    "Plan the midsummer market"
  ],
  ["Ask Dr. Berg about the berths. Then build.", "Ask Dr. Berg about the berths"],
  ["... Sell jars!", "Sell jars"],
  ["Ship v2.5 at 10:30. Then rest.", "Ship v2.5 at 10:30"],
  [
    "A very long sentence that goes on and on without an end",
    "A very long sentence that goes on and on"
  ],
  ["?!", null]
])("names a project after %j", (sentence, name) => {
  expect(projectNameOf(sentence)).toBe(name)
})

it("names a project after a pasted table as fast as after a sentence", () => {
  // projectNameOf cuts the text to 1000 characters before its own patterns run, so they never see
  // the mention behind the commas.
  const table = `Paint boats\n${",".repeat(100_000)}${mentionToken(nora)}`
  const begin = performance.now()
  expect(projectNameOf(table)).toBe("Paint boats")
  expect(performance.now() - begin).toBeLessThan(1000)
})
