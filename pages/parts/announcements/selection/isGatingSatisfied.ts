/*
 * Decides by the type of the gating whether flags or a setting allow an announcement; no gating
 * allows it.
 */
import type { ModalConfig, ModalContext } from "./ModalConfig.ts"

/** Whether the organization's flags and settings let the user hear of it. */
export function isGatingSatisfied(
  { gating = { type: "none" } }: Pick<ModalConfig, "gating">,
  { featureFlags, settings }: Pick<ModalContext, "featureFlags" | "settings">
): boolean {
  switch (gating.type) {
    case "allFeatureFlags":
      // every() is true for an empty list, so the length check makes that case fail.
      return (
        gating.featureFlags.length > 0 &&
        gating.featureFlags.every((name) => Boolean(featureFlags[name]))
      )
    case "featureFlag":
      return featureFlags[gating.featureFlag] === (gating.value ?? true)
    case "setting":
      return Boolean(settings[gating.settingName].value)
    default:
      return true
  }
}
