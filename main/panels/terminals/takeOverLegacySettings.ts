import {
  areSoundSettings,
  terminalModule,
  type OskaModuleSettingsStore
} from "#shared/desktop/modules/index.ts"
import { migrateLegacyTerminalSettings } from "#shared/desktop/terminal/index.ts"

/** Brings what an earlier version stored to the form of today, once. Damaged settings stay as they are. */
export function takeOverLegacySettings({
  get,
  set
}: Pick<OskaModuleSettingsStore, "get" | "set">): void {
  const stored = get(terminalModule.id)
  // Only earlier versions stored this field.
  if (!("followAppTheme" in stored) && areSoundSettings(terminalModule, stored)) return
  const settings = migrateLegacyTerminalSettings(stored)
  if (settings) set(terminalModule.id, settings)
}
