/*
 * Calls the helpers of the panel directly with plain values and compares what they return; nothing
 * is rendered. The cases follow the helpers one by one: cutting prompts, turning a request into
 * blocks, counting tokens, choosing a rail, filtering flags and deciding on another poll. Only the
 * counting is awaited, as it pauses between its steps.
 */
import { expect, it } from "vitest"
import { getFeatureFlagEntries } from "./getFeatureFlagEntries.ts"
import { nextPollMs } from "./nextPollMs.ts"
import { chooseRail } from "./trace/chooseRail.ts"
import { countTokens } from "./trace/countTokens.ts"
import { splitMarkdownSections } from "./trace/splitMarkdownSections.ts"
import { toTraceBlocks } from "./trace/toTraceBlocks.ts"

// In the fourth text the tildes do not end the block that backticks opened, so both number signs
// in it stay in the preamble and "# One" is the first to cut. In the last one "#hashtag" has no
// space after its sign, and is plain text.
it.each([
  { text: "Only this", titles: ["Preamble"] },
  { text: "# First\nSomething", titles: ["First"] },
  { text: "Before\r\n## Empty\r\n### Next \r\nMore", titles: ["Preamble", "Empty", "Next"] },
  { text: "```\n# No heading\n~~~\n# Nor this\n```\n# One", titles: ["Preamble", "One"] },
  { text: "~~~\n```\n# No heading\n~~~\n#hashtag", titles: ["Preamble"] }
])("cuts $text into $titles", ({ text, titles }) => {
  expect(splitMarkdownSections(text).map(({ title }) => title)).toEqual(titles)
})

it("shows a request part by part, and no picture", () => {
  const picture = `data:image/png;base64,${"A".repeat(100_000)}`
  const blocks = toTraceBlocks({
    messages: [
      { role: "system", content: "You help.\n# Tools\nUse them." },
      {
        role: "user",
        content: [
          { type: "text", text: "Look" },
          { type: "image", url: picture }
        ]
      },
      { role: "assistant", content: [{ type: "thinking", thinking: "Hm." }], id: 1 },
      { role: "tool", content: '{"a":1}' },
      "damaged"
    ],
    tools: [{ type: "function", function: { name: "search" } }],
    model: "m"
  })
  // The `id` beside role and content gets a block of its own. The bare string has no role, and so
  // it is "unknown".
  expect(blocks.map(({ title, kind }) => [title, kind])).toEqual([
    ["Preamble", "system"],
    ["Tools", "system"],
    ["Look", "user"],
    ["image", "user"],
    ["Thinking", "assistant"],
    ["More of the message", "assistant"],
    ['{"a":1}', "tool"],
    ["Message", "unknown"],
    ["search", "tool"],
    ["Request configuration", "configuration"]
  ])
  // The picture of 100,022 characters is replaced by a short note that tells its length.
  expect(blocks[3]!.text.length).toBeLessThan(200)
  expect(blocks[6]).toMatchObject({ text: '{\n  "a": 1\n}', isMarkdown: false })
  expect(toTraceBlocks({ messages: [], tools: [] })).toEqual([])
})

it("counts words that mean something to the tokenizer, and long texts", async () => {
  // The last text has 50,000 characters and is counted in three steps of at most 20,000. A cut can
  // shift the count a little, so a range is checked and no exact number.
  const texts = ["", "hello <|endoftext|>", "word ".repeat(10_000)]
  const [none, special, long] = await countTokens(texts, new AbortController().signal)
  expect(none).toBe(0)
  expect(special).toBeGreaterThan(2)
  expect(long).toBeGreaterThan(9990)
  expect(long).toBeLessThan(10_010)
})

it("marks the heaviest part, and none among equals", () => {
  // The shares 0, 0.4 and 1, times four rails, give the places 0, 1 and 4; the last is held down
  // to 3.
  const rails = [0, 40, 100].map((tokens) => chooseRail(tokens, [0, 40, 100]))
  expect(new Set(rails).size).toBe(3)
  expect(chooseRail(5, [5, 5])).toBe(rails[0])
})

it("finds flags by any part of their names", () => {
  const flags = { Work_mode: 1, baby_steps: true }
  // Blanks are trimmed to nothing, which every name contains.
  expect(getFeatureFlagEntries(flags, "  ").map(([name]) => name)).toEqual([
    "baby_steps",
    "Work_mode"
  ])
  expect(getFeatureFlagEntries(flags, "WORK")).toEqual([["Work_mode", 1]])
})

it.each([
  { when: "nothing is known", data: undefined, updates: 0, isAskedAgain: false },
  {
    when: "the request is missing",
    data: { requestCapture: null },
    updates: 1,
    isAskedAgain: true
  },
  { when: "the files are missing", data: { requestCapture: {} }, updates: 1, isAskedAgain: true },
  { when: "both never come", data: { requestCapture: null }, updates: 30, isAskedAgain: false },
  {
    when: "all is there",
    data: { requestCapture: {}, harnessFilesystemDebug: [] },
    updates: 1,
    isAskedAgain: false
  }
])("asks again or not when $when", ({ data, updates, isAskedAgain }) => {
  // Keeps `undefined` as it is: spreading it would make an object, and data would seem to be
  // known.
  const known = data && { configuration: {}, ...data }
  expect(nextPollMs(known, updates) !== false).toBe(isAskedAgain)
})
