/*
 * Gives the settings that hold for an organization: its own where it has them, the defaults
 * elsewhere.
 */
import type { ServiceSettings, SettingsHandlers } from "#shared/service/settings.ts"
import type { Account } from "../people/Account.ts"

/**
 * One object for all defaults that are on, so changing it in place would change them all.
 */
const on = { value: true }

/** As the service has them until an organization sets its own. */
const defaults: ServiceSettings = {
  chatTabEnabled: on,
  codeTabEnabled: on,
  workTabEnabled: on,
  workAccessEnabled: on,
  chatAudioTranscriptionEnabled: on,
  chatConnectorMcpEnabled: on,
  chatToolMemoriesEnabled: on,
  desktopRecordingEnabled: on,
  desktopWhisperEnabled: on,
  documentLibraryEnabled: on,
  externalMonitoringEnabled: on,
  knowledgeBaseEnabled: on,
  libraryShareWarningEnabled: on,
  oskaCodeLocalEnabled: on,
  oskaCodeWebEnabled: on,
  oskaWorkComputerAccessPolicy: on,
  oskaWorkLocalFolderEnabled: on,
  oskaWorkPluginsEnabled: on,
  registrySkillsEnabled: on,
  workflowsEnabled: on,
  appName: { value: null },
  customLogo: { value: null }
}

export const settings = (account: Account): SettingsHandlers => ({
  // The later spread wins key by key, and replaces the whole entry of a setting. An organization
  // that sets only `appName` keeps all other defaults.
  get: () => ({ ...defaults, ...account.organization.settings })
})
