/*
 * Picks the component for a submenu's name, both beside the menu and in its place. The searchable
 * lists share one set of props, while projects and folders are drawn by functions from the
 * composer's settings, which get callbacks into the menu instead.
 */
import { useChatInputSurroundings } from "../../form/ChatInputContext.ts"
import type { SlashCommandItems } from "../useSlashCommandItems.ts"
import { AgentsSubmenu } from "./AgentsSubmenu.tsx"
import { useChatInputSettingsMenu } from "./ChatInputSettingsMenuProvider.tsx"
import { ConnectorsSubmenu } from "./ConnectorsSubmenu.tsx"
import { KnowledgeSubmenu } from "./KnowledgeSubmenu.tsx"
import { LibrariesSubmenu } from "./LibrariesSubmenu.tsx"
import { SkillsSubmenu } from "./SkillsSubmenu.tsx"
import type { Submenu } from "./submenus.ts"
import { ToolsSubmenu } from "./ToolsSubmenu.tsx"

export interface SubmenuContentProps {
  readonly submenu: Submenu
  readonly source: SlashCommandItems
  readonly hasAutoFocus: boolean
  /**
   * SettingsMenu refuses to be dismissed between a call with true and the next with false.
   */
  readonly onDialogOpenChange: (isOpen: boolean) => void
}

export function SubmenuContent({
  submenu,
  source,
  hasAutoFocus,
  onDialogOpenChange
}: SubmenuContentProps) {
  const { projects, folders } = useChatInputSurroundings().settings
  const { onOpenChange, afterClose } = useChatInputSettingsMenu()
  const listProps = { source, hasAutoFocus }
  // For content rendered from the settings: close asks directly, without regard to canDismiss, and
  // afterClose holds a task back until the popover has closed.
  const callbacks = { close: () => onOpenChange(false), onDialogOpenChange, afterClose }
  switch (submenu) {
    case "tools":
      return <ToolsSubmenu />
    case "agents":
      return <AgentsSubmenu {...listProps} />
    case "connectors":
      return <ConnectorsSubmenu {...listProps} />
    case "skills":
      return <SkillsSubmenu {...listProps} />
    case "knowledge":
      return <KnowledgeSubmenu {...listProps} />
    case "libraries":
      return <LibrariesSubmenu {...listProps} />
    case "projects":
      // Without a render function this gives undefined and the submenu stays empty;
      // useMenuSettings hides the item in that case.
      return projects.renderSubMenu?.(callbacks)
    case "folders":
      return folders.renderSubMenu?.(callbacks)
    default:
      // The composer has no source of these yet, so its menu never shows them.
      return null
  }
}

export type ListSubmenuProps = Pick<SubmenuContentProps, "source" | "hasAutoFocus">
