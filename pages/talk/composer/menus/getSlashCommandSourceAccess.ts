/*
 * Works out which lists the slash command menu may draw on in a given place, and with what access.
 * Most sources hand on the access found in the settings, while project, knowledge, connector and
 * tool need a decision first. Knowledge is decided by resolveKnowledgeBaseAccess and tools by
 * shouldShowToolSearchItems; both can be called on their own, and nothing here keeps state.
 */
import {
  PRODUCT_TYPES,
  VISIBILITIES,
  type ChatRecord,
  type ProductType
} from "#shared/records/chat/index.ts"
import {
  isSettingSuppressed,
  isSettingWrite,
  type ChatInputSettings,
  type SettingAccess
} from "../settings/ChatInputSettings.ts"
import type { SlashCommandItemType } from "./SlashCommandItem.ts"

/**
 * The record below needs an entry for every source, so a new item type won't compile until
 * getSlashCommandSourceAccess gives it an access.
 */
export type SlashCommandSource = Exclude<SlashCommandItemType, "kivet">
export type SlashCommandSourceAccess = Readonly<Record<SlashCommandSource, SettingAccess>>

export interface SlashCommandPlace {
  readonly chatVisibility: ChatRecord["visibility"]
  readonly productType: ProductType
  /** Null: signed out. */
  readonly session: { readonly isKnowledgeEnabled: boolean } | null
  readonly settings: ChatInputSettings
}

/** What the menu may offer, list by list. */
export function getSlashCommandSourceAccess(place: SlashCommandPlace): SlashCommandSourceAccess {
  const { settings } = place
  const { connectors, projects } = settings
  const knowledgeBaseEnabled = isSettingWrite(settings.knowledge)
  // Three answers become two here: "unavailable" and "disabled" both hide the list.
  const hasKnowledge =
    resolveKnowledgeBaseAccess({ ...place, knowledgeBaseEnabled }) === "read-write"
  // Connectors may carry a separate setting for mentions; it wins where present, and the general
  // one fills in for null or undefined.
  return {
    command: settings.commands.access,
    agent: settings.agents.access,
    // Whoever draws the submenu keeps the choice, too.
    project: projects.renderSubMenu ? "hidden" : projects.access,
    library: settings.libraries.access,
    knowledge: hasKnowledge ? "write" : "hidden",
    connector: (connectors.mentions ?? connectors).access,
    tool: shouldShowToolSearchItems(place) ? "write" : "hidden",
    skill: settings.skills.access,
    workflow: settings.workflows.access,
    plugin: settings.plugins.access
  }
}

export type KnowledgeBaseAccess = "unavailable" | "disabled" | "read-write"

export function resolveKnowledgeBaseAccess({
  chatVisibility,
  knowledgeBaseEnabled,
  productType,
  session
}: Omit<SlashCommandPlace, "settings"> & {
  readonly knowledgeBaseEnabled: boolean
}): KnowledgeBaseAccess {
  // All three must hold. An incognito work chat with knowledge set to write still fails on the
  // visibility, and so ends as "unavailable".
  const isPossible =
    knowledgeBaseEnabled &&
    chatVisibility !== VISIBILITIES.INCOGNITO &&
    productType === PRODUCT_TYPES.WORK
  // Checked before the session's own switch, so "disabled" means that only this switch is in the
  // way.
  if (!session || !isPossible) return "unavailable"
  return session.isKnowledgeEnabled ? "read-write" : "disabled"
}

/** Chats switch their tools on and off; work names them in the text. */
export const shouldShowToolSearchItems = ({
  productType,
  settings: { tools }
}: Pick<SlashCommandPlace, "productType" | "settings">): boolean =>
  productType === PRODUCT_TYPES.WORK &&
  Object.values(tools.details).some((access) => !isSettingSuppressed({ access }))
