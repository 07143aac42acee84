import { isRecord } from "#shared/helpers/values/isRecord.ts"
import { parseJson } from "#shared/helpers/values/parseJson.ts"
import { FLAG_SCHEMAS, type FeatureFlag } from "#shared/service/feature-flags/flagSchemas.ts"
import type { FeatureFlags } from "#shared/service/session.ts"
import { getLogger, type Logger } from "../../../base/telemetry/index.ts"

/** What was read of the flags that a developer sets for this machine. */
export interface FeatureFlagOverrides {
  readonly type: "none" | "ignored_outside_development" | "invalid" | "applied"
  readonly overrides: FeatureFlags
  /** Names of flags that do not exist or cannot have the value. */
  readonly rejected: readonly string[]
}

/** The flags that `OSKA_FEATURE_FLAGS` sets for this run. */
export function settleFeatureFlagOverrides(isDevelopmentEnvironment: boolean): FeatureFlags {
  const raw = process.env["OSKA_FEATURE_FLAGS"]
  const reading = readFeatureFlagOverrides({ raw, isDevelopmentEnvironment })
  reportFeatureFlagOverrides(reading, getLogger("account"))
  return reading.overrides
}

/** `raw` is a JSON object with values by flag. */
export function readFeatureFlagOverrides({
  raw,
  isDevelopmentEnvironment
}: {
  readonly raw: string | undefined
  readonly isDevelopmentEnvironment: boolean
}): FeatureFlagOverrides {
  const without = (type: FeatureFlagOverrides["type"]) => ({ type, overrides: {}, rejected: [] })
  if (!raw) return without("none")
  if (!isDevelopmentEnvironment) return without("ignored_outside_development")
  const entries = parseEntries(raw)
  if (!entries) return without("invalid")
  const overrides: Record<string, unknown> = {}
  const rejected: string[] = []
  for (const [name, value] of entries) {
    const parsed = isFeatureFlag(name) ? FLAG_SCHEMAS[name].safeParse(value) : null
    if (parsed?.success) overrides[name] = parsed.data
    else rejected.push(name)
  }
  return { type: "applied", overrides, rejected }
}

function reportFeatureFlagOverrides(
  { type, overrides, rejected }: FeatureFlagOverrides,
  logger: Logger
): void {
  if (type === "ignored_outside_development") {
    logger.warn("Feature flags are overridden in development only")
  }
  if (type === "invalid") logger.warn("The feature flag overrides are no JSON object")
  const flags = Object.keys(overrides)
  if (flags.length > 0) logger.info("Overriding feature flags", { flags })
  if (rejected.length > 0) {
    logger.warn("Skipping feature flag overrides that are unknown or of the wrong type", {
      flags: rejected
    })
  }
}

function parseEntries(text: string): readonly [string, unknown][] | null {
  const value = parseJson(text)
  return isRecord(value) ? Object.entries(value) : null
}

const isFeatureFlag = (name: string): name is FeatureFlag => Object.hasOwn(FLAG_SCHEMAS, name)
