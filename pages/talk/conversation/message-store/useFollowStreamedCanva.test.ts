/*
 * Checks the pure choice of which document to open beside a chat, without rendering the hook. Each
 * case lays its change over one shared state, a finished report whose answer also wrote a draft,
 * and names what is open.
 */
import { expect, it } from "vitest"
import { aCanvas } from "#shared/records/canvas/fixtures/aCanvas.ts"
import { chooseCanvaToOpen } from "./useFollowStreamedCanva.ts"

const draft = aCanvas({ id: "draft", version: 0 })
const report = aCanvas({ id: "report", version: 2 })
const streamed = {
  answerKey: "",
  canva: report,
  canvaIds: new Set(["draft", "report"]),
  isMovePending: true,
  isDismissed: false,
  isFirst: false
}

// An open document outside canvaIds blocks the report only while a move is pending and the news is
// not the first. The two cases after that one lift one condition each.
it.each([
  { when: "nothing is open", open: null, opens: report },
  { when: "its draft is open", open: draft, opens: report },
  { when: "the version before it is open", open: aCanvas({ version: 1 }), opens: report },
  { when: "it is open already", open: report, opens: null },
  { when: "another document is read", open: aCanvas({ id: "other" }), opens: null },
  {
    when: "another is read, and this one is new",
    open: aCanvas({ id: "other" }),
    change: { canva: draft, isMovePending: false },
    opens: draft
  },
  {
    when: "another is read, and a quick answer is over already",
    open: aCanvas({ id: "other" }),
    change: { isFirst: true },
    opens: report
  },
  { when: "somebody has closed it", open: null, change: { isDismissed: true }, opens: null }
])("opens what an answer writes, or not, when $when", ({ open, change, opens }) => {
  // Compares by identity: the very record that was streamed has to come back.
  expect(chooseCanvaToOpen({ ...streamed, ...change }, open)).toBe(opens)
})
