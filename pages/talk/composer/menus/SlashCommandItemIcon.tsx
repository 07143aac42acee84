/*
 * Picks the drawing for a row of the slash menu. An item's own picture comes first: an agent's
 * avatar, a connector's image or a plugin's icon. Items without one fall through to an icon for
 * their type, and tools are looked up by name.
 */
import {
  AgentAvatar,
  AgentAvatarContainer,
  IconBook,
  IconBookBookmark,
  IconBot,
  IconCommand,
  type IconComponent,
  IconFolder,
  IconPlug,
  IconPuzzlePiece,
  IconSitemap3,
  IconSparkle,
  Image
} from "../../../base/design-system/index.ts"
import { PluginIcon, readPluginIcon } from "../../../parts/plugins/index.ts"
import { getSupportedToolCallName, TOOL_CALL_NAME_TO_ICON } from "../../message-model/index.ts"
import type { SlashCommandItem, SlashCommandItemType } from "./SlashCommandItem.ts"

/**
 * The `Record` type makes the compiler ask for an entry here when a new item type is added. "tool"
 * is left out because its icon depends on the single tool.
 */
const categoryIcons: Readonly<Record<Exclude<SlashCommandItemType, "tool">, IconComponent>> = {
  agent: IconBot,
  command: IconCommand,
  connector: IconPlug,
  kivet: IconBot,
  knowledge: IconBookBookmark,
  library: IconBook,
  plugin: IconPuzzlePiece,
  project: IconFolder,
  skill: IconSparkle,
  workflow: IconSitemap3
}

/** What stands before an item's name. */
export function SlashCommandItemIcon({ item }: { readonly item: SlashCommandItem }) {
  return (
    <span className="grid size-6 shrink-0 place-items-center text-subtle">
      <Drawing item={item} />
    </span>
  )
}

function Drawing({ item }: { readonly item: SlashCommandItem }) {
  if (item.type === "agent" && item.data.avatar) {
    return (
      <AgentAvatarContainer avatar={item.data.avatar}>
        <AgentAvatar size={16} />
      </AgentAvatarContainer>
    )
  }
  if (item.type === "connector" && item.data.iconUrl) {
    return <Image src={item.data.iconUrl} alt={item.data.displayName} width={16} height={16} />
  }
  // Not each plugin has the key `icon`, and `readPluginIcon` may find nothing usable in it. Both
  // cases end at the puzzle piece.
  if (item.type === "plugin" && "icon" in item.data) {
    const icon = readPluginIcon(item.data.icon)
    if (icon) return <PluginIcon icon={icon} size="chip" />
  }
  // For a tool, `data` is its name, which is first mapped to a name that the icon table knows.
  const Icon =
    item.type === "tool"
      ? TOOL_CALL_NAME_TO_ICON[getSupportedToolCallName(item.data)]
      : categoryIcons[item.type]
  return <Icon aria-hidden size={16} />
}
