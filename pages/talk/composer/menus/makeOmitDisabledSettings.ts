/*
 * Builds a filter that strips composer data down to the settings that a given composer offers. A
 * table links each field to its setting; the filter drops the fields whose setting is hidden, then
 * goes through the tools one by one. The input is left as it is, and a new object comes back.
 */
import type { ChatInputRecord } from "../input-data/ChatInputRecord.ts"
import {
  isSettingHidden,
  isSettingSuppressed,
  type ChatInputSettings
} from "../settings/ChatInputSettings.ts"

type SettingKey = Exclude<keyof ChatInputSettings, "interactionMode" | "kivetMentions">

/**
 * Null means that no setting governs the field, and the filter drops it: message and quote never
 * get through. The type demands an entry for each field, so a new one in the record doesn't
 * compile until it is placed here.
 */
const settingKeys = {
  mode: "mode",
  libraries: "libraries",
  project: "projects",
  agent: "agents",
  connectors: "connectors",
  tools: "tools",
  workflow: "workflows",
  files: "fileUpload",
  message: null,
  modelConfig: null,
  transcriptionsMetadata: null,
  recordedEvents: null,
  quote: null,
  reviewComments: null,
  annotations: null,
  uploadTargetChatId: null
} as const satisfies Readonly<Record<keyof ChatInputRecord, SettingKey | null>>

/** The setting that governs a field of the composer. */
export const getSettingKeyFromFormDataKey = (
  formDataKey: keyof ChatInputRecord
): SettingKey | null => settingKeys[formDataKey]

/** Keeps of the settings in a form only those that its composer shows. */
export function makeOmitDisabledSettings(
  settings: ChatInputSettings
): (data: Partial<ChatInputRecord>) => Partial<ChatInputRecord> {
  const isKept = (name: keyof ChatInputRecord, data: Partial<ChatInputRecord>): boolean => {
    const key = getSettingKeyFromFormDataKey(name)
    if (key === null) return false
    // Access is set for each mode separately, so the chosen mode is looked up. Without a mode
    // there is nothing to keep.
    if (key === "mode") return !!data.mode && !isSettingSuppressed(settings.mode[data.mode])
    return !isSettingHidden(settings[key])
  }
  return (data) => {
    const names = Object.keys(data) as (keyof ChatInputRecord)[]
    const kept: Partial<ChatInputRecord> = Object.fromEntries(
      names.filter((name) => isKept(name, data)).map((name) => [name, data[name]])
    )
    if (!kept.tools) return kept
    // A tool without details of its own counts as "write".
    const tools = Object.entries(kept.tools).filter(
      ([tool]) => !isSettingSuppressed({ access: settings.tools.details[tool] ?? "write" })
    )
    return { ...kept, tools: Object.fromEntries(tools) }
  }
}
