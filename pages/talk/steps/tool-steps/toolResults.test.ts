/*
 * Checks the readers of tool results with values and with their JSON, since a result may arrive as
 * either. Loose equality is used for what they return, so a field that holds undefined counts as
 * absent.
 */
import { expect, it } from "vitest"
import {
  getSearchToolFunctionsDisplay,
  getSentSessionMessage,
  readCommandToolResult,
  readUnifiedSearchHits
} from "./toolResults.ts"

// In the second row the output already ends its line, so no second break is put before the errors.
// The state is "failed" throughout, which is why a result that is a string also comes back whole
// as the error.
it.each([
  [{ stdout: "a", stderr: "b" }, "a\nb", undefined],
  ['{"stdout":"a\\n","stderr":"b"}', "a\nb", '{"stdout":"a\\n","stderr":"b"}'],
  [{ stderr: "b" }, "b", undefined],
  [{ stdout: 5 }, undefined, undefined],
  ["No such command", undefined, "No such command"]
])("reads what a command has printed: %j", (result, output, error) => {
  expect(readCommandToolResult(result, "failed")).toEqual({ output, error })
})

// The second row has Windows line ends and no functions, so the 3 notices are the count, and its
// loaded functions are dropped without the details mode. "many" is no number, which discards all
// the fields.
it.each([
  [
    "---\nrelevantFunctionCount: 2\nmode: details\nloadedFunctions:\n  - name: send\n    about: x\n  - name: read\n---\nText",
    {
      mode: "details",
      resultCount: 2,
      detailsFunctions: [{ name: "send" }, { name: "read" }],
      found: "Text"
    }
  ],
  [
    '---\r\nrelevantFunctionCount: 0\r\nrelevantConnectorNoticeCount: 3\r\nloadedFunctions: [{"name":"a"}]\r\n---',
    { resultCount: 3 }
  ],
  ["---\nrelevantFunctionCount: many\n---\n", {}],
  ["Text", { found: "Text" }],
  [{ relevantFunctionCount: 2 }, {}]
])("reads what a search for tools says of itself: %j", (result, display) => {
  expect(getSearchToolFunctionsDisplay(result)).toEqual(display)
})

it("names hits by what there is, and links only to the web", () => {
  // The first hit has only its uri to serve as title and link. The second loses its link to the
  // blank before the scheme, and the third has no web address at all.
  const results = [
    { corpus: "web", uri: "https://a.test" },
    { corpus: "web", snippets: " First\nSecond", url: " https://a.test", favicon: "i" },
    { corpus: "library", title: "Milk", url: "javascript:alert()", uri: "doclib://1" }
  ]
  expect(readUnifiedSearchHits(JSON.stringify({ results }))).toEqual([
    { corpus: "web", favicon: null, title: "https://a.test", url: "https://a.test" },
    { corpus: "web", favicon: "i", title: "First", url: null },
    { corpus: "library", favicon: null, title: "Milk", url: null }
  ])
  expect(readUnifiedSearchHits({ results: [] })).toBeUndefined()
})

it("knows which session a message went to", () => {
  const step = {
    id: "a",
    kind: "tool_call",
    state: "done",
    toolName: "oska.send_to_session"
  } as const
  // The blank title must come back as null, like the missing address.
  const sent = { ...step, arguments: { message: "Hi" }, result: { session_id: "s", title: " " } }
  expect(getSentSessionMessage(sent)).toEqual({
    message: "Hi",
    sessionId: "s",
    title: null,
    url: null
  })
  // A result that does not describe a session means that no message counts as sent.
  expect(getSentSessionMessage({ ...sent, result: "Gone" })).toBeNull()
})
