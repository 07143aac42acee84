import type { ReactNode } from "react"
import type { AnswerMode } from "../input-data/ChatInputData.ts"

/** "read": seen, but not to be changed. "unavailable": seen as not to be had here. */
export type SettingAccess = "write" | "read" | "unavailable" | "hidden"

export interface Setting {
  readonly access: SettingAccess
}

export interface SubMenuCallbacks {
  /** Closes the menu around it. */
  readonly close: () => void
  /** The menu stays while a dialog of the submenu is open. */
  readonly onDialogOpenChange: (isOpen: boolean) => void
  /** Runs what would move the composer, and the menu with it, once the menu is closed. Keep the same task. */
  readonly afterClose: (task: () => void) => void
}

/** A list that somebody else than the composer may keep. */
export interface ListedElsewhere extends Setting {
  readonly renderSubMenu?: (callbacks: SubMenuCallbacks) => ReactNode
}

export interface ConnectorsSetting extends Setting {
  /** Of connectors in the text. An inline reference only names one, without switching it on. */
  readonly mentions?: Setting & { readonly inlineReference: boolean }
}

export interface ToolsSetting extends Setting {
  /** By the tool's name. */
  readonly details: Readonly<Record<string, SettingAccess>>
}

/** What a composer offers, control by control. */
export interface ChatInputSettings {
  readonly mode: Readonly<Record<AnswerMode, Setting>>
  readonly libraries: Setting
  readonly projects: ListedElsewhere
  /** Of this computer, in which the assistant works. */
  readonly folders: ListedElsewhere
  readonly agents: Setting & { readonly sources: readonly string[] }
  readonly connectors: ConnectorsSetting
  readonly tools: ToolsSetting
  readonly workflows: Setting
  readonly fileUpload: Setting
  readonly commands: Setting
  readonly knowledge: Setting
  readonly skills: Setting & {
    readonly allowedSources: readonly string[]
    /** The skills of this machine. */
    readonly host?: unknown
  }
  readonly plugins: Setting & { readonly host?: unknown }
  /** The bots that the text can call. */
  readonly kivetMentions?: unknown
  /** "text-only" takes text and remarks, nothing else. */
  readonly interactionMode: "default" | "text-only"
}

export const isSettingWrite = ({ access }: Setting): boolean => access === "write"
export const isSettingHidden = ({ access }: Setting): boolean => access === "hidden"

/** The control must not act, whether it is seen or not. */
export const isSettingSuppressed = ({ access }: Setting): boolean =>
  access === "hidden" || access === "unavailable"

/** As they are switched on at first. */
export const getAvailableToolsAsRecord = (
  details: ToolsSetting["details"]
): Record<string, boolean> =>
  Object.fromEntries(
    Object.entries(details)
      .filter(([, access]) => !isSettingSuppressed({ access }))
      .map(([tool]) => [tool, true])
  )

const shown: Setting = { access: "write" }
const hidden: Setting = { access: "hidden" }

/**
 * Of the chat composer, before anything is known of its place. Whatever has nothing to offer yet is
 * hidden.
 */
export const CHAT_INPUT_SETTINGS: ChatInputSettings = {
  mode: { fast: shown, think: shown, research: shown },
  libraries: hidden,
  projects: hidden,
  folders: hidden,
  agents: { ...shown, sources: ["wendle-agent"] },
  connectors: shown,
  tools: { ...hidden, details: {} },
  workflows: hidden,
  fileUpload: shown,
  commands: hidden,
  knowledge: shown,
  skills: { ...shown, allowedSources: ["registry"] },
  plugins: shown,
  interactionMode: "default"
}
