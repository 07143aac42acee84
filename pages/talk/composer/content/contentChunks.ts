/*
 * Translates between the composer's runs, the chunks of a message and entities picked from a list.
 * Sending maps each run to one chunk in order; reading maps text and inline tags back and then
 * marks pasted texts again. An entity becomes chip attributes directly, without passing through a
 * chunk.
 */
import type { ChunkOf, ContentChunk } from "#shared/records/chat/index.ts"
import { CHIP_KINDS } from "./chipKinds.ts"
import type { EditorContent, EditorRun, SlashNodeAttrs } from "./EditorContent.ts"
import { markPastedTexts } from "./pastedTexts.ts"

type MessageChunk = ChunkOf<"text"> | ChunkOf<"inline_tag">

/** What the composer holds, as the message carries it. */
export function editorContentToContentChunkExtended(content: EditorContent): MessageChunk[] {
  return content.map((run) =>
    run.type === "text" ? { type: "text", text: run.content } : slashNodeAttrsToChunk(run.content)
  )
}

/**
 * `skillId` and `pluginName` are written only for their own kinds, and an empty `pluginName` is
 * left out. `pluginIcon` is not carried, so a plugin chip comes back without it.
 */
function slashNodeAttrsToChunk(attrs: SlashNodeAttrs): ChunkOf<"inline_tag"> {
  return {
    type: "inline_tag",
    contentType: attrs.slashType === "inline-file" ? "inline-file" : "inline-option",
    label: attrs.selectedLabel,
    value: attrs.selectedValue,
    description: attrs.selectedDescription,
    iconName: attrs.componentName,
    emoji: attrs.icon,
    iconSrc: attrs.iconUrl,
    subType: attrs.subType,
    ...(attrs.subType === CHIP_KINDS.skill && { skillId: attrs.skillId }),
    ...(attrs.subType === CHIP_KINDS.plugin && attrs.pluginName && { pluginName: attrs.pluginName })
  }
}

/** The composer's part of a message that was sent or stored. */
export function contentChunkExtendedToEditorContent(
  chunks: readonly ContentChunk[]
): EditorContent {
  const runs = chunks.flatMap((chunk): EditorRun[] => {
    // An empty text gives no run, and chunks other than text and inline tags are skipped, so there
    // can be fewer runs than chunks.
    if (chunk.type === "text") return chunk.text ? [{ type: "text", content: chunk.text }] : []
    if (chunk.type !== "inline_tag") return []
    return [{ type: "slash", content: inlineTagChunkToSlashNodeAttrs(chunk) }]
  })
  // A text chunk holds only its text, so which runs were pasted has to be worked out again once
  // they are all there.
  return markPastedTexts(runs)
}

export function inlineTagChunkToSlashNodeAttrs(chunk: ChunkOf<"inline_tag">): SlashNodeAttrs {
  // Optional fields fall back to "", the composer's sign for nothing. A `skillId` on a chunk of
  // another kind is ignored.
  const { subType = "" } = chunk
  return {
    slashType: chunk.contentType === "inline-file" ? "inline-file" : "text-tag",
    selectedValue: chunk.value,
    selectedLabel: chunk.label,
    selectedDescription: chunk.description ?? "",
    subType,
    icon: chunk.emoji ?? "",
    iconUrl: chunk.iconSrc ?? "",
    componentName: chunk.iconName ?? "",
    skillId: (subType === CHIP_KINDS.skill && chunk.skillId) || "",
    ...(subType === CHIP_KINDS.plugin && chunk.pluginName && { pluginName: chunk.pluginName })
  }
}

/** Something that a message can name inline, whatever list it was chosen from. */
export interface InlineEntity {
  readonly id: string
  readonly label: string
  readonly subType: string
  readonly description?: string | undefined
  readonly iconUrl?: string | undefined
  readonly componentName?: string | undefined
  readonly skillId?: string | undefined
  readonly pluginName?: string | undefined
  /**
   * Has to fit into JSON, because the chip keeps it as text.
   */
  readonly pluginIcon?: unknown
}

export function inlineEntityToSlashNodeAttrs(entity: InlineEntity): SlashNodeAttrs {
  const { subType, pluginName, pluginIcon } = entity
  // Plugin fields on an entity of another kind are dropped. For a plugin, an icon of `{ a: 1 }`
  // becomes the text `{"a":1}`, while null and undefined add no field.
  const isPlugin = subType === CHIP_KINDS.plugin
  return {
    slashType: "text-tag",
    selectedValue: entity.id,
    selectedLabel: entity.label,
    selectedDescription: entity.description ?? "",
    subType,
    icon: "",
    iconUrl: entity.iconUrl ?? "",
    componentName: entity.componentName ?? "",
    skillId: (subType === CHIP_KINDS.skill && entity.skillId) || "",
    ...(isPlugin && pluginName !== undefined && { pluginName }),
    ...(isPlugin && pluginIcon != null && { pluginIcon: JSON.stringify(pluginIcon) })
  }
}
