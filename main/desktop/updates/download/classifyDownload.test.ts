/*
 * Folds log lines into signals with observeLogLine, then checks what classifyDownload makes of
 * them. Rows differ in their lines and in whether any progress was seen.
 */
import { expect, it } from "vitest"
import { classifyDownload, observeLogLine, type DownloadSignals } from "./classifyDownload.ts"

/**
 * Commas go before parsing: 2,048 KB is 2,097,152 bytes, and 512.5 KB times 1024 is 524,800.
 */
const plan = "Full: 2,048 KB, To download: 512.5 KB (25%)"
/**
 * A line with this prefix outweighs the plan logged before it, so those rows expect the progress
 * total of 100 as both sizes.
 */
const fallback = "Cannot download differentially, fallback to full download: "

it.each([
  {
    when: "only what changed",
    lines: [plan],
    is: { mode: "differential", downloadedBytes: 524_800, fullSizeBytes: 2_097_152 }
  },
  { when: "nothing", lines: ["Checking"], total: undefined, is: { mode: "cached" } },
  {
    when: "everything, without an earlier download",
    lines: ["No previous update to compare with: /tmp/a"],
    is: { mode: "full_no_cache", downloadedBytes: 100, fullSizeBytes: 100 }
  },
  {
    when: "everything, since the earlier download has gone",
    lines: [plan, `${fallback}Error: ENOENT: no such file, open '/home/anna/a'`],
    is: { mode: "full_no_cache", downloadedBytes: 100, fullSizeBytes: 100 }
  },
  {
    when: "everything, since the parts did not fit",
    lines: [plan, `${fallback}Error: sha512 checksum mismatch`],
    is: {
      mode: "full_fallback",
      fallbackReason: "checksum",
      downloadedBytes: 100,
      fullSizeBytes: 100
    }
  },
  {
    when: "everything at once",
    lines: [],
    is: {
      mode: "full_fallback",
      fallbackReason: "not_attempted",
      downloadedBytes: 100,
      fullSizeBytes: 100
    }
  }
])("downloads $when", ({ lines, is, ...row }) => {
  // The presence of the key counts, not its value: the row with an undefined total starts without
  // progress, which makes it cached instead of full_fallback.
  const total = "total" in row ? {} : { lastProgressTotal: 100 }
  const start: DownloadSignals = { missingPreviousUpdate: false, ...total }
  expect(classifyDownload(lines.reduce(observeLogLine, start))).toEqual(is)
})
