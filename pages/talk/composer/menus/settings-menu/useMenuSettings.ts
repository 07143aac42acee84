/*
 * Works out one setting for each entry of the menu, which the functions in submenus.ts then test
 * for visibility. Tools are judged by their own details, the slash command sources by their access
 * at this place, and projects and folders by whether the settings can render them.
 */
import type { ChatRecord, ProductType } from "#shared/records/chat/index.ts"
import { useChatInputSurroundings } from "../../form/ChatInputContext.ts"
import {
  isSettingSuppressed,
  isSettingWrite,
  type ListedElsewhere,
  type Setting
} from "../../settings/ChatInputSettings.ts"
import type { SlashCommandSource } from "../getSlashCommandSourceAccess.ts"
import { useSlashCommandAccess } from "../useSlashCommandAccess.ts"
import type { MenuSettings } from "./submenus.ts"

export interface ChatInputSettingsMenuPlace {
  readonly productType: ProductType
  readonly chatVisibility: ChatRecord["visibility"]
}

/** What the menu of the composer around the component holds. */
export function useMenuSettings(place: ChatInputSettingsMenuPlace): MenuSettings {
  const { tools, projects, folders } = useChatInputSurroundings().settings
  const access = useSlashCommandAccess(place)
  // Tools that cannot be changed, or an empty set of them, would make a useless list.
  const hasTools = isSettingWrite(tools) && Object.keys(tools.details).length > 0
  // The menu itself tests for hidden settings, so a suppressed one is turned into a hidden one
  // here.
  const ofSource = (source: SlashCommandSource): Setting =>
    isSettingSuppressed({ access: access[source] }) ? hidden : { access: access[source] }
  // Names left out, such as workflows, count as not shown.
  return {
    tools: hasTools ? tools : hidden,
    agents: ofSource("agent"),
    connectors: ofSource("connector"),
    skills: ofSource("skill"),
    knowledge: ofSource("knowledge"),
    libraries: ofSource("library"),
    projects: ofElsewhere(projects),
    folders: ofElsewhere(folders)
  }
}

const hidden: Setting = { access: "hidden" }

const ofElsewhere = (setting: ListedElsewhere): Setting =>
  setting.renderSubMenu && !isSettingSuppressed(setting) ? setting : hidden
