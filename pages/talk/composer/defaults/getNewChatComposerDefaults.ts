import { createSkillVirtualFilePath } from "../content/buildSkillSlashNodeAttrs.ts"
import { CHIP_KINDS } from "../content/chipKinds.ts"
import { inlineEntityToSlashNodeAttrs } from "../content/contentChunks.ts"
import type { ChipRun, EditorContent } from "../content/EditorContent.ts"

/** A skill that a new chat begins with. */
export interface DefaultSkill {
  readonly skillId: string
  readonly slug: string
  readonly title?: string
  readonly description: string
}

/** A plugin that a new chat begins with. */
export interface DefaultPlugin {
  readonly id: string
  readonly name: string
  readonly displayName?: string
  readonly icon?: unknown
}

export interface ComposerDefaultValue {
  readonly richInput: EditorContent
  /** The same as plain text. */
  readonly text: string
  readonly files: readonly never[]
}

export interface NewChatComposerDefaults {
  readonly inputDefaultValue: ComposerDefaultValue | undefined
  readonly prefilledByBrowser: boolean
  /** To be sent at once. */
  readonly urlQueryToSubmit: string | null
}

export interface NewChatComposerOptions {
  readonly draft: string | null
  readonly plugin?: DefaultPlugin | undefined
  /** Handed over by a browser. */
  readonly prefillPrompt?: string | null
  readonly query?: string | undefined
  readonly skill?: DefaultSkill | undefined
}

/** What stands in the composer of a new chat, by the address that has led there. */
export function getNewChatComposerDefaults({
  draft,
  plugin,
  prefillPrompt = null,
  query,
  skill
}: NewChatComposerOptions): NewChatComposerDefaults {
  const urlQueryToSubmit = query || null
  const prefill = urlQueryToSubmit || draft ? null : prefillPrompt || null
  return {
    urlQueryToSubmit,
    prefilledByBrowser: prefill !== null,
    inputDefaultValue: buildComposerInputDefaultValue(
      urlQueryToSubmit ?? prefill ?? draft,
      plugin,
      skill
    )
  }
}

export function buildComposerInputDefaultValue(
  draft: string | null,
  plugin: DefaultPlugin | undefined,
  skill: DefaultSkill | undefined
): ComposerDefaultValue | undefined {
  const text = draft ?? ""
  if (skill) {
    const rest = text && ` ${text}`
    const richInput = [skillMention(skill), ...toText(rest)]
    return { richInput, text: `/${skill.slug}${rest}`, files: [] }
  }
  if (plugin) return { richInput: buildPluginRichInput(text, plugin), text, files: [] }
  return text ? { richInput: toText(text), text, files: [] } : undefined
}

/** The plugin's mention stands where the draft names it in backticks, or else before the draft. */
export function buildPluginRichInput(draft: string, plugin: DefaultPlugin): EditorContent {
  const mention: ChipRun = {
    type: "slash",
    content: inlineEntityToSlashNodeAttrs(pluginToInlineEntity(plugin))
  }
  const name = `\`${plugin.name}\``
  const start = draft.indexOf(name)
  return start === -1
    ? [mention, ...toText(draft && ` ${draft}`)]
    : [...toText(draft.slice(0, start)), mention, ...toText(draft.slice(start + name.length))]
}

export const pluginToInlineEntity = ({ id, name, displayName, icon }: DefaultPlugin) => ({
  id,
  label: displayName?.trim() || name,
  subType: CHIP_KINDS.plugin,
  pluginName: name,
  ...(icon != null && { pluginIcon: icon })
})

/** As people call a skill, also on its chip. */
export const formatChatSkillLabel = ({
  title,
  slug
}: Pick<DefaultSkill, "title" | "slug">): string => title?.trim() || slug

function skillMention(skill: DefaultSkill): ChipRun {
  return {
    type: "slash",
    content: inlineEntityToSlashNodeAttrs({
      id: createSkillVirtualFilePath(skill.slug),
      label: formatChatSkillLabel(skill),
      description: skill.description,
      subType: CHIP_KINDS.skill,
      skillId: skill.skillId
    })
  }
}

const toText = (content: string): EditorContent => (content ? [{ type: "text", content }] : [])
