/*
 * Encodes the composer's runs of text and chips as content parts. Each run becomes either plain
 * text or an inline tag, and a tag then becomes a reference, a plugin mention or, for some
 * connectors, text again. The order of the runs is kept, and the first skill without an id ends
 * the whole encoding with an error. The last function judges finished content, so it can also be
 * given parts that were not made here.
 */
import type { UserContentInput } from "#shared/service/code/content.ts"
import {
  CHIP_KINDS,
  type ChipRun,
  type EditorContent,
  type SlashNodeAttrs
} from "../../../talk/composer/index.ts"
import { normalizeConnectorValue } from "./toolsets.ts"

/** A chip in the form in which a message of a coding session knows it. */
export type CodeInlineTag = {
  readonly type: "inline_tag"
  readonly contentType: "inline-option"
  readonly label: string
  readonly value: string
} & (
  | { readonly subType: "skill"; readonly skillId: string }
  | { readonly subType: "connection"; readonly iconSrc: string }
  | { readonly subType: "plugin"; readonly pluginName?: string }
)

/** Nothing for a chip that is only words there. */
export function toCodeInlineTag(attrs: SlashNodeAttrs): CodeInlineTag | undefined {
  const { selectedLabel: label, selectedValue: value, subType, pluginName } = attrs
  const tag = { type: "inline_tag", contentType: "inline-option", label, value } as const
  switch (subType) {
    case CHIP_KINDS.skill:
      // A missing id becomes "" and the tag is still made, so that toCodeUserContentPart can
      // refuse it by its label instead of sending it as words.
      return { ...tag, subType: "skill", skillId: attrs.skillId || "" }
    case CHIP_KINDS.connection:
      return { ...tag, subType: "connection", iconSrc: attrs.iconUrl }
    case CHIP_KINDS.plugin:
      // An empty pluginName is left out altogether. The ?? in encodeTag would keep "" as the name,
      // but falls back to the value when the field is missing.
      return { ...tag, subType: "plugin", ...(pluginName && { pluginName }) }
    default:
      return undefined
  }
}

export interface EncodeSupport {
  /** The agent finds a connector by its id. Otherwise the text only says its name. */
  readonly canUseConnectorReferences: boolean
}

export interface MissingSkillId {
  readonly type: "missing_skill_id"
  readonly label: string
}

export type ContentPartResult =
  | { readonly status: "valid"; readonly content: UserContentInput }
  | { readonly status: "invalid"; readonly error: MissingSkillId }

export function toCodeUserContentPart(
  chunk: CodeInlineTag | UserContentInput,
  support: EncodeSupport
): ContentPartResult {
  if (chunk.type !== "inline_tag") return { status: "valid", content: chunk }
  // An id of blanks counts as missing, but one that passes is sent untrimmed.
  if (chunk.subType === "skill" && chunk.skillId.trim() === "") {
    return { status: "invalid", error: { type: "missing_skill_id", label: chunk.label } }
  }
  return { status: "valid", content: encodeTag(chunk, support) }
}

function encodeTag(
  tag: CodeInlineTag,
  { canUseConnectorReferences }: EncodeSupport
): UserContentInput {
  const { label: name, value } = tag
  switch (tag.subType) {
    case "skill":
      return { type: "resource_id", subType: "skill", id: tag.skillId, name }
    case "plugin":
      return { type: "plugin_mention", name: tag.pluginName ?? value, displayName: name }
    case "connection": {
      const id = normalizeConnectorValue(value)
      // A connector value is trimmed first: " tracker " gives the id "tracker", and "  " gives "",
      // which leaves only the name as text.
      if (!canUseConnectorReferences || id === "") return { type: "text", text: name }
      const display = { title: name, iconUrl: tag.iconSrc }
      return { type: "resource_id", subType: "connector", id, name, display }
    }
    default:
      // A new subType without a case above fails type checking here, because the tag is then no
      // longer never.
      throw new Error(`Unhandled inline tag: ${JSON.stringify(tag satisfies never)}`)
  }
}

type MessageContent =
  | {
      readonly status: "valid"
      readonly content: readonly UserContentInput[]
      readonly hasSkillReferences: boolean
    }
  | { readonly status: "invalid"; readonly error: MissingSkillId }

/** What stands in the composer, as the service takes it. Nothing that was written is left out. */
export function extractCodeMessageContent(
  message: EditorContent,
  support: EncodeSupport
): MessageContent {
  const content: UserContentInput[] = []
  for (const run of message) {
    const part = toCodeUserContentPart(toChunk(run), support)
    if (part.status === "invalid") return part
    content.push(part.content)
  }
  // Looks at the encoded parts, so a host skill, which has become text such as "/tidy", does not
  // count and is not held back by skill access.
  const hasSkillReferences = content.some(
    (part) => part.type === "resource_id" && part.subType === "skill"
  )
  return { status: "valid", content, hasSkillReferences }
}

function toChunk(run: EditorContent[number]): CodeInlineTag | UserContentInput {
  // Chips for which toCodeInlineTag has no case fall back to their words, so they still reach the
  // agent.
  return run.type === "text"
    ? { type: "text", text: run.content }
    : (toCodeInlineTag(run.content) ?? { type: "text", text: chipWords(run) })
}

/** The agent knows a skill of its own machine by its name behind a slash. */
const chipWords = ({ content }: ChipRun): string =>
  content.subType === CHIP_KINDS.hostSkill ? `/${content.selectedLabel}` : content.selectedLabel

/** Whether there is anything to answer. A connector alone says nothing. */
export const hasEffectiveCodeMessageContent = (content: readonly UserContentInput[]): boolean =>
  content.some((part) => {
    // A connector that was encoded as text counts as words here: the chip "Tracker" alone is empty
    // as a reference, but worth sending as a name.
    if (part.type === "text") return part.text.trim() !== ""
    return part.type !== "resource_id" || part.subType !== "connector"
  })
