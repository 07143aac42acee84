/*
 * Checks how pull request details become a lifecycle, reasons, warnings and a fallback title,
 * using the real English texts.
 */
import { createTranslator } from "use-intl/core"
import { expect, it } from "vitest"
import texts from "./en.json" with { type: "json" }
import { getFallbackTitle } from "./results/PullRequestArtifactDetail.tsx"
import { getPullRequestStatusSummary, getPullRequestWarnings } from "./results/pullRequestStatus.ts"

const t = createTranslator({ locale: "en", messages: texts, namespace: "Code" })

// The whole summary is compared. An unfamiliar state counts as unknown, failed checks give no
// reason once merged, and "ready" stands only where no other reason does.
it.each([
  { details: undefined, lifecycle: "unknown", reasons: [] },
  { details: { state: "reverted" }, lifecycle: "unknown", reasons: [] },
  { details: { state: "merged", checks: "failed" }, lifecycle: "merged", reasons: [] },
  { details: { state: "open" }, lifecycle: "open", reasons: ["ready"] },
  {
    details: { state: "open", checks: "running", review: "required" },
    lifecycle: "open",
    reasons: ["checks_running", "review_required"]
  }
])("reads $details as $lifecycle $reasons", ({ details, ...summary }) =>
  expect(getPullRequestStatusSummary(details)).toEqual(summary)
)

// A draft can still run into its conflicts, a merged one cannot.
it("warns of conflicts as long as they matter", () => {
  expect(getPullRequestWarnings({ state: "draft", hasConflicts: true })).toEqual(["merge_conflict"])
  expect(getPullRequestWarnings({ state: "merged", hasConflicts: true })).toEqual([])
})

// The number must read 1234, without the separator of English number formatting. Without details,
// the provider's general name remains.
it("names a pull request that has no title", () => {
  const gitlab = { provider: "gitlab", details: { mergeRequestIid: 1234 } } as const
  expect(getFallbackTitle(gitlab, t)).toBe("Merge request !1234")
  expect(getFallbackTitle({ provider: "github" }, t)).toBe("Pull request")
})
