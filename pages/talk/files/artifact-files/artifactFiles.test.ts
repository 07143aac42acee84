/*
 * Pins how refusal headers become a reason, or null when they tell nothing usable. Unknown reasons
 * give null, while an unknown detail of "failed" falls back to "failed" itself.
 */
import { expect, it } from "vitest"
import { readArtifactFileRefusal } from "./readArtifactFileRefusal.ts"

/**
 * Without a limit the size header is left out, whereas "" sends it empty. Number turns both into
 * 0, which is no valid limit.
 */
const tooLarge = (limit?: string) => ({
  "x-artifact-refusal": "too_large",
  ...(limit !== undefined && { "x-artifact-size-limit": limit })
})

it.each([
  { headers: {}, refusal: null },
  { headers: { "x-artifact-refusal": "whim" }, refusal: null },
  { headers: { "x-artifact-refusal": "expired" }, refusal: { reason: "expired" } },
  {
    headers: { "x-artifact-refusal": "failed", "x-artifact-refusal-detail": "not_ready" },
    refusal: { reason: "not_ready" }
  },
  {
    headers: { "x-artifact-refusal": "failed", "x-artifact-refusal-detail": "whim" },
    refusal: { reason: "failed" }
  },
  { headers: tooLarge("2000"), refusal: { reason: "too_large", maxSignedBytes: 2000 } },
  ...[undefined, "", "0", "-1", "1.5", "1e99", "much"].map((limit) => ({
    headers: tooLarge(limit),
    refusal: null
  }))
])("reads why a file is refused: $headers", ({ headers, refusal }) => {
  expect(readArtifactFileRefusal(new Headers(headers))).toEqual(refusal)
})
