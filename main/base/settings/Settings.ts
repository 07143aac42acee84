/*
 * Lets Effect code ask for a SettingsStore as a service.
 */
import { Context } from "effect"
import type { SettingsStore } from "./SettingsStore.ts"

export class Settings extends Context.Service<Settings, SettingsStore>()("shell/Settings") {}
