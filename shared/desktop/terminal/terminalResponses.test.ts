/*
 * Checks that answers are recognised in raw terminal text, and that an answer passes only while
 * somebody waits for it.
 */
import { expect, it } from "vitest"
import { answersToPending, readTerminalResponses } from "./terminalResponses.ts"

it.each([
  { text: "\u001B[0n\u001B[12;40R", responses: ["device-status", "cursor-position"] },
  { text: "\u001B[;5R", responses: ["cursor-position"] },
  { text: "\u001B[5;R", responses: [] },
  { text: "\u001B[A\u001B[1;5C\u001B[\u001B[0n0n", responses: ["device-status"] }
])("finds $responses in $text", ({ text, responses }) => {
  expect(readTerminalResponses(text)).toEqual(responses)
})

it("lets only awaited answers through", () => {
  // The position is awaited once, so the second report is dropped; `ESC [ ? 1 ; 2 c` matches
  // neither kind of answer.
  const text = "\u001B[1;1R\u001B[?1;2c\u001B[0n\u001B[2;2R"
  expect(answersToPending(text, ["cursor-position"])).toBe("\u001B[1;1R")
  expect(answersToPending(text, [])).toBe("")
})
