import type { FeatureFlags } from "../session.ts"

/** The organization's flags, but for those that this machine's developer has set. */
export const applyFeatureFlagOverrides = (
  flags: FeatureFlags,
  overrides: FeatureFlags
): FeatureFlags => ({ ...flags, ...overrides })
