/*
 * Checks which reasons are offered, and in which order, for a reply with code but neither image
 * nor web search.
 */
import { expect, it } from "vitest"
import { getAvailableReactionDetails } from "./getAvailableReactionDetails.ts"

it("offers what can be wrong with a reply, the nearest first", () => {
  const reply = { hasCode: true, hasImage: false, hasWebsearch: false }
  // Only image generation was switched on: "image_missing" with rank 40 comes between 30 and 60,
  // and "should_have_searched" is left out.
  expect(getAvailableReactionDetails({ ...reply, enabledFeatures: ["image_generation"] })).toEqual([
    "code_does_not_work",
    "incorrect",
    "incomplete",
    "instructions_ignored",
    "image_missing",
    "too_long",
    "tone",
    "other"
  ])
})
