/*
 * Compares work model choices with the configs on offer, to carry a choice over, describe a model
 * or report it. A choice is the pair of alias and effort, and one equality test serves the
 * lookups, the default check and the tracked labels. The place in the list matters: the first
 * config counts as the default, and the first with the same effort is the last resort of a
 * carry-over.
 */
import type { TelemetryFields } from "#shared/desktop/telemetry/rpc.ts"
import type { WorkModelConfig } from "#shared/service/chatWork.ts"
import type { WorkModelSelection } from "../input-data/ChatInputRecord.ts"

/** By locale. */
type LocalizedText = Readonly<Record<string, string>>

/** The text of a language, or of its main variant. */
export const getLocalizedString = (
  locale: string,
  text: LocalizedText | undefined
): string | undefined => text?.[locale] ?? text?.[locale.split("-")[0] ?? locale]

/**
 * Two missing efforts are equal, but a missing one differs from any that is given.
 */
export const isSameOskaWorkModelSelection = (
  a: WorkModelSelection,
  b: WorkModelSelection
): boolean => a.model_alias === b.model_alias && a.reasoning_effort === b.reasoning_effort

/** What is nearest to an earlier choice in a list that may have changed since. */
export function findEquivalentOskaWorkModelConfig(
  configs: readonly WorkModelConfig[],
  selection: WorkModelSelection
): WorkModelConfig | undefined {
  const same = configs.find((config) => isSameOskaWorkModelSelection(config, selection))
  const isKnown = configs.some(({ model_alias }) => model_alias === selection.model_alias)
  // A model that is still listed, but without this effort, yields undefined rather than a
  // different model. So does an unlisted choice without an effort, as there is nothing left to
  // match it by.
  if (same || isKnown || selection.reasoning_effort === undefined) return same
  const alike = configs.filter(
    ({ reasoning_effort }) => reasoning_effort === selection.reasoning_effort
  )
  const family = getModelFamily(selection)
  // For "oska-large-1" with "high", the family "oska-large" finds "oska-large-2" with "high", even
  // behind an "oska-small-2" with the same effort. Where no family fits, the first of that effort
  // is taken, and undefined if there is none.
  return alike.find((config) => getModelFamily(config) === family) ?? alike[0]
}

/** "oska-large" for "oska-large-2512" and "oska-large-latest". */
const getModelFamily = ({ model_alias }: WorkModelSelection): string =>
  model_alias.replace(/-(\d[\w.]*|latest)$/, "")

export function formatOskaWorkModelDescription(
  config: WorkModelConfig,
  locale: string
): string | undefined {
  const description = getLocalizedString(locale, config.model_selector_description)
  const label = getLocalizedString(locale, config.model_selector_label) ?? ""
  const { model_display_name: name } = config
  // The label "Oska, thorough" already contains the name "Oska", so without a description the
  // result is undefined and the name isn't said twice. Without a label the name is returned.
  return description ?? (label.includes(name) ? undefined : name)
}

export function getOskaWorkModelSelectionTrackingProperties(
  configs: readonly WorkModelConfig[],
  selection: WorkModelSelection
): TelemetryFields {
  // In an empty list there is no first config, and is_default_option is then false.
  const [first] = configs
  return {
    product_surface: "work",
    model: selection.model_alias,
    ...(selection.reasoning_effort !== undefined && {
      reasoning_effort: selection.reasoning_effort
    }),
    option_label: getTrackedLabel(configs, selection),
    is_default_option: first !== undefined && isSameOskaWorkModelSelection(first, selection),
    options_count: configs.length
  }
}

export function getOskaWorkModelSelectedTrackingProperties(
  configs: readonly WorkModelConfig[],
  selection: WorkModelSelection,
  previous: WorkModelSelection | null
): TelemetryFields {
  // With previous null, no field about an earlier choice is added. Its label is looked up in the
  // current list, so a model that has left the list is told by its alias.
  return {
    ...getOskaWorkModelSelectionTrackingProperties(configs, selection),
    ...(previous && {
      previous_model: previous.model_alias,
      ...(previous.reasoning_effort !== undefined && {
        previous_reasoning_effort: previous.reasoning_effort
      }),
      previous_option_label: getTrackedLabel(configs, previous)
    })
  }
}

/** In English, so that the events of all languages can be counted together. */
function getTrackedLabel(
  configs: readonly WorkModelConfig[],
  selection: WorkModelSelection
): string {
  const config = configs.find((other) => isSameOskaWorkModelSelection(other, selection))
  if (!config) return selection.model_alias
  return getLocalizedString("en", config.model_selector_label) ?? config.model_display_name
}
