/*
 * Checks how command output becomes styled runs, and that reading it piece by piece gives the same
 * as reading it whole. `write` turns each run into one string, so an expected value names the
 * colours and decorations before the text. The last test guards the identity of full pages.
 */
import { expect, it } from "vitest"
import { GrowingAnsiText } from "./GrowingAnsiText.ts"
import { tokenize, tokenizePage, type AnsiToken } from "./tokenize.ts"

/** Each run as its colours and decorations, then its text. */
const write = (tokens: readonly AnsiToken[]) =>
  tokens.map(({ content, fg, fgRgb, bg, decorations }) =>
    [fg, fgRgb, bg && `on ${bg}`, ...decorations, content].filter(Boolean).join(" ")
  )

// Input that ends within a sequence yields only the text before it. Palette colour 196 is place
// 180 in the cube: 180 / 36 = 5 steps of red and none of green or blue, so 255 0 0.
it.each([
  { what: "nothing", input: "", runs: [] },
  { what: "a colour", input: "a \u001B[31mred\u001B[0m b", runs: ["a ", "ansi-red red", " b"] },
  { what: "half a colour", input: "a\u001B[3", runs: ["a"] },
  { what: "half a sequence", input: "a\u001B", runs: ["a"] },
  {
    what: "a colour after another sequence",
    input: "\u001B[32ma\u001B[Kb",
    runs: ["ansi-green ab"]
  },
  { what: "a broken-off colour", input: "\u001B[3\n\u001B[1mb", runs: ["\n", "bold b"] },
  { what: "a choice of characters", input: "a\u001B(B\u001B[mb", runs: ["ab"] },
  { what: "a palette colour", input: "\u001B[38;5;196ma", runs: ["ansi-palette-196 255 0 0 a"] },
  { what: "a colour with colons", input: "\u001B[38:2::1:2:3ma", runs: ["ansi-truecolor 1 2 3 a"] },
  { what: "a command that BEL ends", input: "a\u001B]0;title\u0007b", runs: ["ab"] },
  { what: "a command that a terminator ends", input: "a\u001B]8;;x\u001B\\b", runs: ["ab"] },
  { what: "half a command", input: "a\u001B]0;tit", runs: ["a"] },
  { what: "half a terminator", input: "a\u001B]0;title\u001B", runs: ["a"] },
  {
    what: "a command that a colour breaks off",
    input: "a\u001B]0;t\u001B[1mb",
    runs: ["a", "bold b"]
  },
  { what: "Windows line ends", input: "a\r\nb\r\r\n", runs: ["a\nb\n"] },
  { what: "a progress line", input: "a\n50%\r7%", runs: ["a\n7%"] },
  { what: "a return with nothing after it", input: "50%\r", runs: ["50%"] },
  { what: "a coloured line that replaces one", input: "ab\r\u001B[31mc", runs: ["ansi-red c"] }
])("reads $what", ({ input, runs }) => {
  expect(write(tokenize(input))).toEqual(runs)
})

it("reads a text that grows by any piece as it reads the whole", () => {
  const line =
    "\u001B[31;1mred\u001B]0;title\u001B\\ and\r\n10%\r\u001B[42m20%\u001B[39m\r\u001B[Kdone\u001B(B\n"
  // About 29 of the 56 characters of each repeat are kept, so 200 of them make some 5,800 and fill
  // more than one page of 5,000.
  const text = line.repeat(200)
  const output = new GrowingAnsiText()
  // The pieces have 2, 4, 3 and 1 characters in turn, so the cuts shift from repeat to repeat and
  // fall within sequences too.
  for (let end = 1; end < text.length; end += 1 + (end % 5)) output.read(text.slice(0, end))
  const pages = output.read(text)
  expect(pages.length).toBeGreaterThan(1)
  // Reading the same text again adds nothing, so `whole` is still what the pieces gave.
  const readAll = () => write(output.read(text).flatMap(tokenizePage)).join("|")
  const whole = readAll()
  // This does not begin with what was read, so everything is dropped and the next call reads the
  // text in one go.
  output.read("other")
  expect(readAll()).toBe(whole)
  expect(
    tokenize(text)
      .map(({ content }) => content)
      .join("")
  ).toBe("red and\ndone\n".repeat(200))
  // The second repeat starts on green: code 39 took back only the red, and nothing ended the
  // background.
  expect(write(tokenize(line + line)).slice(2)).toEqual([
    "ansi-red on ansi-green bold red and\n",
    "on ansi-green bold done\n"
  ])
})

it("leaves what is full as it is", () => {
  const output = new GrowingAnsiText()
  const [first] = output.read("\u001B[32mline\n".repeat(2000))
  // `toBe` asks for the same object, not an equal one: a memoized page is drawn again when its
  // object changes.
  expect(output.read("\u001B[32mline\n".repeat(3000))[0]).toBe(first)
})
