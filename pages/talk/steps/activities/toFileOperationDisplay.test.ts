/*
 * Feeds operations of four types to toFileOperationDisplay and compares the whole display. They
 * share one address, so the test body adds what follows from it, and the table holds only what
 * differs.
 */
import { expect, it } from "vitest"
import { toFileOperationDisplay, type FileOperation } from "./toFileOperationDisplay.ts"

const uri = "file:///home/marit/My%20plans/plan.md"
const unchanged = { diffBlocks: [], linesAdded: 0, linesRemoved: 0 }

// The line break at the end starts no third line: "a\nb\n" counts as 2. In the replacement the
// first block removes one line and the second trades one for two, which makes 2 added and 2
// removed, although only the first block alters the contents.
it.each<{ operation: FileOperation; display: object }>([
  {
    operation: { type: "create", uri, content: "a\nb\n" },
    display: {
      diffBlocks: [{ removed: "", added: "a\nb\n" }],
      linesAdded: 2,
      linesRemoved: 0,
      originalContent: "",
      modifiedContent: "a\nb\n"
    }
  },
  {
    operation: { type: "read", uri, offset: 0, linesRead: 12 },
    display: { ...unchanged, lineStart: 1, linesRead: 12 }
  },
  { operation: { type: "delete", uri }, display: unchanged },
  {
    // The second block fits in two places: it is told of, but changes nothing.
    operation: {
      type: "replace",
      uri,
      fileContentBefore: "a\nb\nb",
      blocks: [
        { search: "a\n", replace: "" },
        { search: "b", replace: "c\nd" }
      ]
    },
    display: {
      diffBlocks: [
        { removed: "a\n", added: "" },
        { removed: "b", added: "c\nd" }
      ],
      linesAdded: 2,
      linesRemoved: 2,
      originalContent: "a\nb\nb",
      modifiedContent: "b\nb"
    }
  }
])("shows what $operation.type did", ({ operation, display }) => {
  const { type: operationType } = operation
  expect(toFileOperationDisplay(operation)).toEqual({
    operationType,
    uri,
    fileName: "plan.md",
    ...display
  })
})
