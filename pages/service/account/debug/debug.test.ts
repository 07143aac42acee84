/*
 * Tests the pure functions behind the debug forms: storing an override, tidying completion
 * parameters and classifying a prompt. None of them touches a store, so the cases share no state.
 */
import { expect, it } from "vitest"
import { checkSystemPrompt } from "./checkSystemPrompt.ts"
import { toCompletionParameters, type CompletionParameters } from "./completionOverrides.ts"
import { withOverride } from "./settingOverrides.ts"

it("sets and replaces an override, and forgets it when its value is empty", () => {
  const overrides = withOverride(withOverride({ other: 1 }, "appName", "A"), "appName", "B")
  expect(overrides).toEqual({ other: 1, appName: "B" })
  // Zero and false count as empty too, so a setting cannot be overridden with them.
  for (const empty of ["", false, 0, null, undefined]) {
    expect(withOverride(overrides, "appName", empty)).toEqual({ other: 1 })
  }
})

// A blank name takes its capabilities along, while the prompt keeps its leading blank.
it.each<{ entered: CompletionParameters; saved: CompletionParameters }>([
  { entered: { modelName: "  ", capabilities: { vision: true } }, saved: {} },
  { entered: { modelName: " big " }, saved: { modelName: "big", capabilities: { vision: false } } },
  {
    entered: { modelName: "big", capabilities: { vision: true }, systemPrompt: " Hi" },
    saved: { modelName: "big", capabilities: { vision: true }, systemPrompt: " Hi" }
  }
])("saves $entered as $saved", ({ entered, saved }) => {
  expect(toCompletionParameters(entered)).toEqual(saved)
})

// The text "null" is valid JSON, so it must come out as "otherJson" and not as "text".
it.each([
  { prompt: "Be kind.", check: "text" },
  { prompt: '{"role":"system","content":"Be kind."}', check: "message" },
  { prompt: '{"role":"user","content":"Hi"}', check: "otherJson" },
  { prompt: "null", check: "otherJson" }
])("takes $prompt for $check", ({ prompt, check }) => {
  expect(checkSystemPrompt(prompt)).toBe(check)
})
