/*
 * Chooses the icon at the head of a chip. What the chip carries wins, first its text icon and then
 * its image address; only without both does its subtype decide. Tool and library icons also read
 * the composer's contexts, so the same chip can look different as the selection changes.
 */
import {
  cn,
  IconBook,
  IconBookBookmark,
  IconCalendar,
  IconFolder,
  IconPlug,
  IconPuzzlePiece,
  IconSparkle,
  type IconComponent
} from "../../../base/design-system/index.ts"
import { parsePluginIcon, PluginIcon, type PluginIconRecord } from "../../../parts/plugins/index.ts"
import { getSupportedToolCallName, TOOL_CALL_NAME_TO_ICON } from "../../message-model/index.ts"
import { CHIP_KINDS } from "../content/chipKinds.ts"
import type { SlashNodeAttrs } from "../content/EditorContent.ts"
import { useDocumentLibraryContext, useIntegrationsContext } from "./chipContexts.ts"
import { usePluginMention } from "./PluginMentions.tsx"

/**
 * Subtypes whose icon depends on nothing else. The index type hides that an unlisted subtype gives
 * undefined, which is why the default case checks before drawing and may draw nothing.
 */
const kindIcons: Readonly<Record<string, IconComponent>> = {
  [CHIP_KINDS.connection]: IconPlug,
  [CHIP_KINDS.knowledgeTopic]: IconBookBookmark,
  [CHIP_KINDS.meeting]: IconCalendar,
  [CHIP_KINDS.localFolder]: IconFolder
}

export function ChipIcon({ nodeAttr }: { readonly nodeAttr: SlashNodeAttrs }) {
  const { icon, iconUrl, subType, selectedValue } = nodeAttr
  if (icon) return <span className="me-1">{icon}</span>
  if (iconUrl) return <img src={iconUrl} alt="" className={cn(inline, "size-3.5 rounded-xs")} />
  switch (subType) {
    case CHIP_KINDS.skill:
    case CHIP_KINDS.hostSkill:
      return <InlineSkillIcon />
    case CHIP_KINDS.library:
      return <InlineLibraryIcon libraryId={selectedValue} />
    case CHIP_KINDS.plugin:
      return <InlinePluginIcon pluginIcon={nodeAttr.pluginIcon} pluginName={nodeAttr.pluginName} />
    case CHIP_KINDS.tool:
      return <InlineFeatureIcon feature={selectedValue} />
    default: {
      const Icon = kindIcons[subType]
      return Icon ? <Icon size={14} aria-hidden className={inline} /> : null
    }
  }
}

export function InlineFeatureIcon({ feature }: { readonly feature: string }) {
  const { selectedFeatures } = useIntegrationsContext()
  // Names that are not supported map to the general name tool, so the lookup goes by the mapped
  // name, while the selection below is compared with the name as the chip has it.
  const Icon = TOOL_CALL_NAME_TO_ICON[getSupportedToolCallName(feature)]
  const isSelected = selectedFeatures.includes(feature)
  return <Icon size={14} aria-hidden className={cn(inline, isSelected && "text-warning")} />
}

export function InlineSkillIcon() {
  return <IconSparkle size={14} aria-hidden className={inline} />
}

export function InlineLibraryIcon({ libraryId }: { readonly libraryId: string }) {
  const { activeLibraryIds } = useDocumentLibraryContext()
  // With active libraries a and b, a chip for c is drawn at half strength. Where the list is null,
  // no chip is faded.
  const isPlaceholder = activeLibraryIds !== null && !activeLibraryIds.includes(libraryId)
  return <IconBook size={14} aria-hidden className={cn(inline, isPlaceholder && "opacity-50")} />
}

export interface InlinePluginIconProps {
  /** As text, the way a chip carries it. */
  readonly pluginIcon: string | undefined
  /**
   * Key for the lookup among the known plugins, used when the chip's own icon cannot be read.
   */
  readonly pluginName: string | undefined
}

export function InlinePluginIcon({ pluginIcon, pluginName }: InlinePluginIconProps) {
  const mention = usePluginMention(pluginName)
  // The chip's own icon comes first, then the one from the surrounding provider, then the muted
  // puzzle piece. The hook above runs in either case, as hooks must.
  const icon = readIconText(pluginIcon) ?? mention?.icon
  return icon ? (
    <span className={inline}>
      <PluginIcon icon={icon} size="chip" />
    </span>
  ) : (
    <IconPuzzlePiece size={14} aria-hidden className={cn(inline, "text-muted")} />
  )
}

/**
 * Null stands for absent, empty and unreadable text alike, so the caller has one case to fall back
 * from.
 */
function readIconText(pluginIcon: string | undefined): PluginIconRecord | null {
  if (!pluginIcon) return null
  // JSON.parse throws on malformed text. Caught here, a damaged chip loses its own icon instead of
  // breaking the render of the whole text.
  try {
    return parsePluginIcon(JSON.parse(pluginIcon))
  } catch {
    return null
  }
}

/** On the line of the text, and narrow enough for two letters. */
const inline = "me-1 inline-block align-[-2px]"
