/*
 * Turns a chosen skill into telemetry fields: a host skill reports its source if its data has one,
 * and any other origin counts as "registry", marked as a session import when its pill is "cloud".
 */
import type { TelemetryFields } from "#shared/desktop/telemetry/rpc.ts"
import type { SlashCommandItemOf } from "./SlashCommandItem.ts"

export function getSkillSelectionProperties({
  data,
  origin,
  pill
}: SlashCommandItemOf<"skill">): TelemetryFields {
  if (origin === "host") {
    return { skill_origin: "host", ...("source" in data && { skill_source: data.source }) }
  }
  return { skill_origin: "registry", ...(pill === "cloud" && { skill_import: "session" }) }
}
