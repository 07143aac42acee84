/*
 * Gives the reader printed summaries in several styles and compares the counts, passed before
 * failed.
 */
import { expect, it } from "vitest"
import { readTestCounts } from "./readTestCounts.ts"

// Several lines of one style are added up: 5 and 2 passed make 7. The summary of files and tests
// must give 12, without the 1 passed file. In "3 files passed" the number doesn't stand right
// before the word, so nothing is found.
it.each([
  {
    by: "Node",
    output: "✔ adds (1ms)\nℹ tests 13\nℹ pass 12\nℹ fail 1\nℹ skipped 0\n",
    found: [12, 1]
  },
  {
    by: "Node, for programs",
    output: "ok 1 - adds\n# tests 3\n# pass 3\n# fail 0\n",
    found: [3, 0]
  },
  {
    by: "a summary of files and tests, in colour",
    output:
      " Test Files  1 passed (1)\n\u001B[2m      Tests \u001B[22m \u001B[32m12 passed\u001B[39m (12)\n",
    found: [12, 0]
  },
  {
    by: "a summary with snapshots",
    output: "Tests:       1 failed, 11 passed, 12 total\nSnapshots:   4 passed, 4 total\n",
    found: [11, 1]
  },
  {
    by: "one line for each part",
    output: "test result: ok. 5 passed; 0 failed; 1 ignored\ntest result: ok. 2 passed; 0 failed\n",
    found: [7, 0]
  },
  { by: "two lines", output: "  12 passing (20ms)\n  1 failing\n", found: [12, 1] },
  {
    by: "a line with its time",
    output: "==== 2 failed, 10 passed in 0.12s ====\n",
    found: [10, 2]
  },
  { by: "no tests", output: "3 files passed the check\n", found: null }
])("reads how $by counts", ({ output, found }) => {
  // Null passes through `&&` as it is.
  const counts = readTestCounts(output)
  expect(counts && [counts.passed, counts.failed]).toEqual(found)
})
