import type { ReactNode } from "react"
import type { IconComponent } from "../../base/design-system/index.ts"

/** The menus of the settings dialog. Each belongs to the part of the app that fills it. */
export const ProfileSidebarMenu = {
  Profile: "profile",
  Preferences: "preferences",
  Dictation: "dictation",
  Privacy: "privacy",
  Security: "security",
  Chat: "chat",
  ExternalProviders: "external-providers",
  SshKeys: "ssh-keys",
  OskaInSlack: "oska-in-slack",
  Application: "application",
  None: "none"
} as const
export type ProfileSidebarMenu = (typeof ProfileSidebarMenu)[keyof typeof ProfileSidebarMenu]

/** A setting that the search finds. The row that shows it carries the same id. */
export interface SettingsSearchItem {
  /** Unique in the whole dialog. */
  readonly id: string
  readonly title: string
  readonly description?: string | undefined
  /** Other words that people look for. */
  readonly keywords?: readonly string[] | undefined
  /** Where in its section the setting stands. */
  readonly breadcrumb?: readonly string[] | undefined
}

/** A section of the application's own settings. */
export interface SettingsSection {
  readonly id: string
  readonly icon: IconComponent
  readonly label: string
  /** Something in it is new to the user. */
  readonly isUnseen: boolean
  readonly searchItems: readonly SettingsSearchItem[]
  /** Effects of what it renders run only while the section is shown. */
  readonly render: () => ReactNode
}

export interface SettingsSidebarItem {
  readonly label: string
  readonly icon: IconComponent
  readonly menu: ProfileSidebarMenu
  readonly section?: string | undefined
  /** The heading under which the item stands. */
  readonly group?: string | undefined
  readonly isUnseen: boolean
}

/** A page of the settings dialog, with its place in the sidebar. */
export interface SettingsDialogSection {
  readonly title: string
  readonly searchItems: readonly SettingsSearchItem[]
  readonly sidebarItem: SettingsSidebarItem
  readonly content: () => ReactNode
}
