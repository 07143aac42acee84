/*
 * Checks the way from chat messages to the titles in the output list, and the parts that find and
 * load references. Small helpers build message chunks, and the list helper runs them through
 * messageReferences and outputRows. The later tests go to the text parsers and the history reader
 * directly, where offsets and paging can be seen.
 */
import { expect, it } from "vitest"
import type { ContentChunk } from "#shared/service/code/chunks.ts"
import type { LocationContext } from "./locateReference.ts"
import { outputRows } from "./outputRows.ts"
import { readOutputHistory } from "./readOutputHistory.ts"
import { codeSpanMentions, markdownMentions, messageReferences } from "./references.ts"

/**
 * The second argument adds fields to the chunk, such as the context that marks it as reasoning.
 */
const say = (text: string, more: object = {}): ContentChunk => ({ type: "text", text, ...more })

/**
 * A finished call with a single file operation. Extra fields are spread last, so a case can turn
 * success into false.
 */
const fileWork = (type: "create" | "delete", uri: string, more: object = {}): ContentChunk => ({
  type: "tool_call",
  id: uri,
  name: "write",
  isDone: true,
  success: true,
  publicArguments: {
    type: "tool",
    content: "",
    toolUIState: { type: "file", toolCallId: uri, operations: [{ type, uri, content: "" }] }
  },
  ...more
})

/**
 * The status matters: the same content in a message that is still being generated gives no
 * outputs.
 */
const anAnswer = (...contentChunks: ContentChunk[]) =>
  ({ role: "assistant", status: "complete", contentChunks }) as const

/**
 * The workspace lies inside the home folder, so a path with "~" can be an output while one in the
 * workspace is not.
 */
const here: LocationContext = {
  opensFiles: true,
  workspace: new URL("file:///home/nora/shop/"),
  home: new URL("file:///home/nora/")
}

/** The titles of what comes of the messages, with what tells them apart. */
const list = (
  messages: readonly Parameters<typeof messageReferences>[0][],
  context: LocationContext = here
) =>
  outputRows(messages.flatMap(messageReferences), context).map(({ title, detail }) =>
    detail === null ? title : `${title} in ${detail}`
  )

// Each case is one answer with one chunk. A pdf or md file outside the workspace counts by its
// extension, a ts file only through a successful creation, and a web address only if it is local.
// In "~/a%20b.md:12" the escape is decoded and the line number dropped, which leaves "a b.md".
it.each([
  {
    when: "the agent links a document elsewhere",
    said: say("[All](/tmp/a.pdf)"),
    outputs: ["a.pdf"]
  },
  { when: "it names one in its own folder", said: say("`~/a%20b.md:12`"), outputs: ["a b.md"] },
  { when: "it lies in the workspace", said: say("`/home/nora/shop/a.pdf` `b.pdf`"), outputs: [] },
  {
    when: "the workspace only begins its name",
    said: say("`/home/nora/shop2/a.pdf`"),
    outputs: ["a.pdf"]
  },
  { when: "it is code elsewhere", said: say("`/tmp/a.ts`"), outputs: [] },
  {
    when: "the agent has made that code",
    said: fileWork("create", "/tmp/a.ts"),
    outputs: ["a.ts"]
  },
  {
    when: "it could not make it",
    said: fileWork("create", "/tmp/a.ts", { success: false }),
    outputs: []
  },
  {
    when: "a server runs here",
    said: say("See http://localhost:3000/"),
    outputs: ["localhost:3000"]
  },
  { when: "a page is elsewhere", said: say("<https://example.com>"), outputs: [] },
  {
    when: "it was only thought of",
    said: say("`/tmp/a.pdf`", { _context: { type: "reasoning" } }),
    outputs: []
  },
  { when: "a link holds a control character", said: say("[a](</tmp/a\u0001.pdf>)"), outputs: [] }
])("lists what people can look at when $when", ({ said, outputs }) => {
  expect(list([anAnswer(said)])).toEqual(outputs)
})

it("lists each output once, the latest first, and none that is gone", () => {
  const made = anAnswer(fileWork("create", "/tmp/a.md"), fileWork("create", "/tmp/b/c.md"))
  const named = anAnswer(say("`/tmp/d/c.md` and `/tmp/a.md`"))
  // The second message names a.md again, which moves it from the oldest place to the front. The
  // two files called c.md share a title, so each shows its folder; a.md stands alone and shows
  // none.
  expect(list([made, named])).toEqual(["a.md", "c.md in /tmp/d", "c.md in /tmp/b"])
  expect(list([made, named, anAnswer(fileWork("delete", "/tmp/a.md"))])).not.toContain("a.md")
  expect(list([{ ...named, status: "generating" }])).toEqual([])
  expect(list([named], { ...here, opensFiles: false })).toEqual([])
})

it("finds addresses where they stand", () => {
  const text = "```\n`a/b`\n```\n`c d` ``e``, [f](g) ![h](g)\n`unfinished"
  // Neither the span in the fenced block, nor the one with a space, nor the unclosed one is found.
  // The offset is that of the opening backticks, not of the text in them.
  expect(codeSpanMentions(text).map(({ href, offset }) => [href, offset])).toEqual([
    ["e", text.indexOf("``e")]
  ])
  // Images count like links. Here the offset points to the address in the parentheses, not to the
  // label.
  expect(markdownMentions(text).map(({ label, offset }) => [label, offset])).toEqual([
    ["f", text.indexOf("g)")],
    ["h", text.lastIndexOf("g)")]
  ])
})

it("reads older messages to a limit, and gives them from the oldest on", async () => {
  let page = 0
  const references = await readOutputHistory(async () => {
    // Page 1 is the newest, and each page holds its newer message first. The result must turn both
    // around, so that it ends in "1a", "1b".
    page += 1
    const messages = [anAnswer(say(`\`${page}b\``)), anAnswer(say(`\`${page}a\``))]
    // There is always a further cursor, so the loading can end only by the reader's own limit.
    return { messages: messages as never, nextCursor: "more" }
  })
  // Ten pages are that limit.
  expect(page).toBe(10)
  expect(references.map((reference) => "href" in reference && reference.href).slice(-2)).toEqual([
    "1a",
    "1b"
  ])
})
