/*
 * Checks that the call is put in front with one space at most, and not added to a text that has
 * it.
 */
import { expect, it } from "vitest"
import { buildWorkOnboardingPromptSuggestionText } from "./workOnboarding.ts"

it.each([
  ["What now?", "/getting-started What now?"],
  [" What now?", "/getting-started What now?"],
  ["", "/getting-started"],
  ["Use /getting-started here", "Use /getting-started here"]
])("calls the skill for newcomers once: %j", (text, expected) => {
  expect(buildWorkOnboardingPromptSuggestionText(text)).toBe(expected)
})
