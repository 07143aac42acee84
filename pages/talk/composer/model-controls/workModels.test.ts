/*
 * Checks how an earlier work model choice is carried over to a list, what telemetry says of a
 * choice, and how a model is described. One list of four configs serves the first two tests, and
 * its order decides some of the results.
 */
import { expect, it } from "vitest"
import type { WorkModelConfig } from "#shared/service/chatWork.ts"
import {
  findEquivalentOskaWorkModelConfig,
  formatOskaWorkModelDescription,
  getOskaWorkModelSelectedTrackingProperties
} from "./workModels.ts"

/**
 * Without an effort the key is left out altogether, since spreading false adds nothing.
 */
const aConfig = (model_alias: string, reasoning_effort?: string): WorkModelConfig => ({
  model_alias,
  model_display_name: "Oska",
  ...(reasoning_effort !== undefined && { reasoning_effort })
})
/**
 * The first config is the default, and also the first of the two with effort "high".
 */
const configs = [
  aConfig("oska-small-2", "high"),
  aConfig("oska-large-2", "low"),
  aConfig("oska-large-2", "high"),
  aConfig("oska-tiny")
]

// A row without "found" expects undefined, that is, no replacement.
it.each([
  { when: "the same", selection: aConfig("oska-large-2", "low"), found: configs[1] },
  { when: "the model without that effort", selection: aConfig("oska-tiny", "high") },
  { when: "a model that is gone, without effort", selection: aConfig("oska-large-1") },
  { when: "one of the same family", selection: aConfig("oska-large-1", "high"), found: configs[2] },
  { when: "any of the same effort", selection: aConfig("other-1", "high"), found: configs[0] },
  { when: "an effort that is gone", selection: aConfig("other-1", "middle") }
])("carries a choice over: $when", ({ selection, found }) => {
  // toBe asks for the very object from the list, not for an equal one.
  expect(findEquivalentOskaWorkModelConfig(configs, selection)).toBe(found)
})

it("tells what was chosen, and in place of what", () => {
  const properties = getOskaWorkModelSelectedTrackingProperties(
    configs,
    aConfig("oska-small-2", "high"),
    aConfig("gone")
  )
  // "gone" is not in the list, so its alias serves as its label; it has no effort, so none is
  // told.
  expect(properties).toEqual({
    product_surface: "work",
    model: "oska-small-2",
    reasoning_effort: "high",
    option_label: "Oska",
    is_default_option: true,
    options_count: 4,
    previous_model: "gone",
    previous_option_label: "gone"
  })
})

it("describes a model by its name only where its label does not have it", () => {
  const config = aConfig("oska-large-2")
  const labelled = { ...config, model_selector_label: { en: "Oska, thorough" } }
  const described = { ...labelled, model_selector_description: { en: "For long tasks" } }
  expect(
    [config, labelled, described].map((one) => formatOskaWorkModelDescription(one, "en-GB"))
  ).toEqual(["Oska", undefined, "For long tasks"])
})
