/*
 * Pins down two pure functions behind the start page for work: how a suggestion becomes composer
 * runs, and which stored model a new work chat begins with. Both are tables of cases in which each
 * row names its input and the expected outcome.
 */
import { expect, it } from "vitest"
import { buildWorkPromptSuggestionMessage } from "./buildWorkPromptSuggestionMessage.ts"
import { getWorkLandingDefaultModelConfig } from "./work-model/storedWorkModel.ts"

const summarize = { skill: { id: "7", slug: "summarize" } }

// "[7]" stands for the chip of the skill with that id. "/summarized" shows that the name is
// matched as a prefix, too, with the "d" left as text.
it.each([
  { content: "Please /summarize this", suggestion: summarize, runs: ["Please ", "[7]", " this"] },
  { content: "/summarized", suggestion: summarize, runs: ["[7]", "d"] },
  { content: "This page", suggestion: summarize, runs: ["[7]", "This page"] },
  { content: "", suggestion: summarize, runs: ["[7]"] },
  { content: "Please /summarize this", suggestion: {}, runs: ["Please /summarize this"] },
  { content: "", suggestion: {}, runs: [""] }
])("$content with $suggestion becomes $runs", ({ runs, ...suggestion }) => {
  const message = buildWorkPromptSuggestionMessage(suggestion)
  expect(
    message.map((run) => (run.type === "text" ? run.content : `[${run.content.skillId}]`))
  ).toEqual(runs)
})

// "small" comes back only where the stored default is "large", the first of the models offered,
// and the chosen model is still offered.
it.each([
  { stored: { defaultModelAlias: "large", modelConfig: { model_alias: "small" } }, model: "small" },
  { stored: { defaultModelAlias: "huge", modelConfig: { model_alias: "small" } }, model: null },
  { stored: { defaultModelAlias: "large", modelConfig: { model_alias: "gone" } }, model: null },
  { stored: { model: "small" }, model: null }
])("begins after $stored with the model $model", ({ stored, model }) => {
  const workModelConfigs = ["large", "small"].map((name) => ({
    model_alias: name,
    model_display_name: name
  }))
  const config = getWorkLandingDefaultModelConfig({ storedSelection: stored, workModelConfigs })
  // No config at all counts as null here.
  expect(config?.model_alias ?? null).toBe(model)
})
