/*
 * Checks small functions behind the thread of a session by calling them directly, without drawing
 * anything. They cover failure notices, links and pictures, phrases, answers and messages sent
 * again, run times, attachments and the turn rail. No test changes anything that another one
 * reads, so their order doesn't matter. Casts stand where a test gives only the fields it needs.
 */
import { describe, expect, it } from "vitest"
import { busyMs } from "#scripts/measure.ts"
import type { HarnessStep } from "../../talk/steps/index.ts"
import {
  getRetryMessageContent,
  messageResourceRequests,
  readDenialReason
} from "../session/index.ts"
import { getTurnFailureNotice } from "./failures/turnFailure.ts"
import { getRunsRange } from "./items/getRunsRange.ts"
import { getThinkingPhrase, thinkingPhrases } from "./items/thinkingPhrase.ts"
import { findPicture, inlineCodeFileHref, withFileHrefs } from "./links/fileReferences.ts"
import { openAttachment } from "./links/openAttachment.ts"
import { sessionTurnRailTurns } from "./turn-rail/railTurns.ts"

describe("the notice of a failed turn", () => {
  // Plain objects inherit a property named "constructor", so a code of that name must not be taken
  // for a known one. A blank message gives no detail, but " Odd " keeps its spaces.
  it.each([
    { code: null, message: "   ", kind: "unknown", explains: false, detail: undefined },
    { code: "constructor", message: "Odd", kind: "unknown", explains: false, detail: "Odd" },
    { code: "internal_error", message: " Odd ", kind: "runtime", explains: false, detail: " Odd " },
    { code: "rate_limited", message: "", kind: "limit", explains: true, detail: undefined }
  ])("says of $code that it is $kind", ({ code, message, kind, explains, detail }) => {
    const notice = getTurnFailureNotice(code, message)
    expect(notice).toMatchObject({ kind, explainsFailure: explains })
    expect(notice.detail).toBe(detail)
    // A code that explains the failure has a text of its own, such as "codes.rate_limited"; the
    // others share the text of their kind, as "internal_error" does with "kinds.runtime".
    const place = explains ? `codes.${code}` : `kinds.${kind}`
    expect(notice.messageKey).toBe(`session.thread.turn_error.${place}`)
  })
})

// "app.ts" alone leads nowhere, but "app.ts:12" does, because the line shows that a file is meant.
// "example.com/page" fails for the dot in its first segment, while ".github" passes, since a
// leading dot isn't looked at. "npm test" doesn't fit the pattern at all, because of its space.
it.each([
  ["src/app.ts", "src/app.ts"],
  ["src/app.ts:12", "src/app.ts#L12"],
  ["src/app.ts#L12", "src/app.ts#L12"],
  ["app.ts", null],
  ["app.ts:12", "app.ts#L12"],
  [".github/workflows/ci.yml", ".github/workflows/ci.yml"],
  ["./Makefile", "./Makefile"],
  ["/home/me/app.ts", "/home/me/app.ts"],
  ["//server/app.ts", null],
  ["../app.ts", null],
  ["src/../../app.ts", null],
  ["team/repo.git", null],
  ["@scope/package", null],
  ["example.com/page", null],
  ["npm test", null],
  ["https://example.com/a", null]
])("takes the code %s for the file %s", (code, href) => {
  expect(inlineCodeFileHref(code)).toBe(href)
})

// A relative path starts from the folder given below, "/shop", and a file address is decoded, so
// "%20" comes back as a space.
it.each([
  ["plots/cold room.png", "/shop/plots/cold room.png"],
  ["/tmp/plot.png", "/tmp/plot.png"],
  ["file:///tmp/a%20plot.png", "/tmp/a plot.png"],
  ["https://example.com/plot.png", null],
  ["//example.com/plot.png", null],
  ["~/plot.png", null]
])("finds the picture %s at %s", (src, path) => {
  expect(findPicture(src, "/shop")).toBe(path)
})

it("reads long code at once", () => {
  // The pattern accepts no space, so the one at the end makes each match fail after everything
  // before it has been read. With 50,000 characters, work that grows with the square of the length
  // would take some 2.5 billion steps, too many for the limit below.
  const codes = ["a", "a.", "a/", ".a", "a:1"].map((piece) => `${piece.repeat(50_000)} `)
  expect(busyMs(() => codes.forEach(inlineCodeFileHref))).toBeLessThan(1000)
})

it("leads from the files of steps to themselves", () => {
  const step = {
    id: "r",
    kind: "read_file",
    state: "done",
    operations: [{ uri: "src/a b.ts" }, { uri: "https://a.test/" }]
  } as unknown as HarnessStep
  // The path is joined to "/work" and its space is escaped, because an href is an address while
  // the uri is a path as written.
  expect(withFileHrefs([step], "/work")[0]).toMatchObject({
    operations: [{ href: "file:///work/src/a%20b.ts" }, { uri: "https://a.test/" }]
  })
})

it("gives few turns a phrase, and each turn always the same", () => {
  const seeds = Array.from({ length: 2000 }, (_, turn) => `session:assistant:${turn}`)
  // Months count from zero, so 9 is October.
  const halloween = new Date(2026, 9, 31)
  const phrases = seeds.flatMap((seed) => getThinkingPhrase(seed, halloween) ?? [])
  // A share of 0.15 among 2000 seeds is 300. The hash spreads them only roughly, so 100 more or
  // fewer will do.
  expect(phrases.length).toBeGreaterThan(200)
  expect(phrases.length).toBeLessThan(400)
  // Comparing sets shows that each phrase of both lists turns up at least once, and none of
  // December's.
  expect(new Set(phrases)).toEqual(
    new Set([...thinkingPhrases.ordinary, ...thinkingPhrases.halloween])
  )
  expect(seeds.flatMap((seed) => getThinkingPhrase(seed, halloween) ?? [])).toEqual(phrases)
})

// Undefined means that nothing was denied, and an empty string that it was denied without a word,
// so a caller has to tell the two apart. A reason that isn't a string counts as no words.
it.each([
  { value: { confirmation: "allow" }, reason: undefined },
  { value: { confirmation: "deny", reason: " No " }, reason: "No" },
  { value: { confirmation: "deny", reason: "  " }, reason: "" },
  { value: { confirmation: "deny", reason: 3 }, reason: "" }
])("reads the answer $value", ({ value, reason }) => {
  const result = { status: "submitted", value } as const
  expect(readDenialReason({ callbackName: "ask_user_confirmation", result })).toBe(reason)
})

it("sends a message again as it was", () => {
  const annotation = { comment: "Why?" }
  const anchor = { textBefore: "", selectedText: "tide", textAfter: "" }
  const target = { sessionId: "s", messageId: "m", anchor }
  const attachment = { type: "resource_id", subType: "attachment", id: "f" } as const
  const preview = { title: "Notes", iconUrl: "x" }
  // Annotations come first, then the parts in their order, then the attachments. Only the
  // annotation with a target returns. The attachment goes without its name, while the connector
  // takes its name from the title of its preview.
  expect(
    getRetryMessageContent({
      contentParts: [
        { type: "text", text: "Look" },
        { type: "skill", skillId: "k" },
        { type: "connector", connectorId: "c", preview },
        { type: "plugin", name: "p", displayName: "P" }
      ],
      attachments: [{ ...attachment, name: "f.txt" }],
      annotations: [annotation, { ...annotation, target }]
    })
  ).toEqual([
    { type: "annotation", ...annotation, target },
    { type: "text", text: "Look" },
    { type: "resource_id", subType: "skill", id: "k" },
    { type: "resource_id", subType: "connector", id: "c", name: "Notes", display: preview },
    { type: "plugin_mention", name: "p", displayName: "P" },
    attachment
  ])
})

it("asks once for each thing that a message refers to", () => {
  const link = { type: "resource_link", uri: "file:///a" } as const
  const attachment = { type: "resource_id", subType: "attachment", id: "x" } as const
  const skill = { type: "skill", skillId: "x" } as const
  // The repeated link and the repeated skill are each asked for once. The id "x" still appears
  // twice, because an attachment and a skill with the same id are different things.
  expect(messageResourceRequests([link, attachment, link], [skill, skill])).toEqual([
    link,
    { id: "x", target: "attachment" },
    { id: "x", target: "skill" }
  ])
})

/**
 * Built in local time, because getRunsRange names no time zone and so formats in the machine's
 * own. The hours then come out the same wherever the test runs.
 */
const at = (hour: number) => ({ firedAt: new Date(2026, 0, 5, hour, 5).getTime() })
it("says from when until when a loop has run", () => {
  expect(getRunsRange([{}, {}], "en-GB")).toBeNull()
  // The run without a time is skipped, so 9:05 is both the first and the last, and a range with
  // equal ends is written as one time.
  expect(getRunsRange([at(9), {}], "en-GB")).toBe("9:05")
  // The leading zero and the spaces around the dash depend on the locale data of the runtime, so
  // the pattern allows for either form.
  expect(getRunsRange([at(9), at(11)], "en-GB")).toMatch(/^0?9:05\s?–\s?11:05$/)
})

it.each([
  { url: "https://a.test/x", primary: true, isOpened: false },
  { url: "https://files.test/x", primary: true, isOpened: true },
  { url: "file:///x", primary: true, isOpened: true },
  { url: "file:///x", primary: false, isOpened: false }
])("opens $url beside the session: $isOpened", async ({ url, primary, isOpened }) => {
  const command = { title: "Open", icon: () => null, isPrimary: primary }
  const commands = {
    listCommandsForAttachment: async () => [command],
    executeCommand: async () => ({ type: "completed" })
  }
  const file = { url: new URL(url), name: "x" }
  expect(await openAttachment(commands, file, "https://files.test/")).toBe(isOpened)
})

/**
 * A value of type never fits any parameter, so an item can be given with just these fields.
 */
const item = (key: string, turn: number, text: string) =>
  ({ type: "user-message", key, turn, text }) as never
it("marks each turn once, with the beginning of what was asked", () => {
  // Turn 1 has two items, and the first gives the mark. Spaces and line breaks shrink to single
  // spaces, and the preview ends at 320 characters: "Two words " takes 10, which leaves 310 for
  // the rest. A blank message keeps its mark, with an empty preview.
  expect(
    sessionTurnRailTurns([
      item("a", 1, `  Two\n words ${"x".repeat(5000)}`),
      item("b", 1, "More"),
      item("c", 4, "   ")
    ])
  ).toEqual([
    { itemKey: "a", turn: 1, preview: `Two words ${"x".repeat(310)}` },
    { itemKey: "c", turn: 4, preview: "" }
  ])
})
