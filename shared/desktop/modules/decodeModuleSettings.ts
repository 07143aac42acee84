/*
 * Turns stored settings into a module's typed ones without letting one unfit field spoil the rest.
 * Unfit fields are dropped first, then decoding fills the gaps with the schema's defaults.
 */
import { Option, Schema } from "effect"
import type { StoredModuleSettings } from "./moduleSettings.ts"
import type { OskaModule } from "./OskaModule.ts"

export type ModuleSettings<Module extends OskaModule> =
  NonNullable<Module["settings"]> extends Schema.Codec<infer Settings, unknown> ? Settings : unknown

/** What is set, with the schema's own values for the rest. */
export function decodeOskaModuleSettings<Module extends OskaModule>(
  module: Module,
  stored: StoredModuleSettings
): ModuleSettings<Module> {
  // Throws only when the schema refuses even {}, since soundSettings returns either that or a
  // record that has decoded.
  return Option.getOrThrow(decode(module, soundSettings(module, stored))) as ModuleSettings<Module>
}

/** The stored fields that still fit the schema; another one counts as not set. */
export function soundSettings(
  module: OskaModule,
  stored: StoredModuleSettings
): StoredModuleSettings {
  if (areSoundSettings(module, stored)) return stored
  let kept: StoredModuleSettings = {}
  for (const [key, value] of Object.entries(stored)) {
    const next = { ...kept, [key]: value }
    // Each field is tried on top of those already kept, so one that fits only together with a
    // later field is dropped.
    if (areSoundSettings(module, next)) kept = next
  }
  return kept
}

export function areSoundSettings(module: OskaModule, stored: StoredModuleSettings): boolean {
  return Option.isSome(decode(module, stored))
}

function decode({ settings = Schema.Struct({}) }: OskaModule, stored: StoredModuleSettings) {
  return Schema.decodeUnknownOption(Schema.toCodecJson(settings))(stored)
}
