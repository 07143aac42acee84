import type { ContentChunk } from "#shared/service/code/chunks.ts"
import type { UserContentInput } from "#shared/service/code/content.ts"
import type { CodeSessionMessage } from "#shared/service/code/messages.ts"
import type { PluginIconRecord } from "../../../parts/plugins/index.ts"
import {
  inlineEntityToSlashNodeAttrs,
  CHIP_KINDS,
  type EditorContent
} from "../../../talk/composer/index.ts"

/** The composer can write it again. Files, skills and remarks stay as they were sent. */
const isEditable = ({ type }: UserContentInput): boolean =>
  type === "text" || type === "plugin_mention"

/** What a sent message says, back in a composer. */
export const getEditableMessageFromContent = (
  content: readonly ContentChunk[],
  pluginIcons: ReadonlyMap<string, PluginIconRecord>
): EditorContent =>
  content.flatMap((part): EditorContent => {
    if (part.type === "text") return [{ type: "text", content: part.text }]
    if (part.type !== "plugin_mention") return []
    const { name, displayName: label } = part
    const plugin = { id: name, label, pluginName: name, pluginIcon: pluginIcons.get(name) }
    const attrs = inlineEntityToSlashNodeAttrs({ ...plugin, subType: CHIP_KINDS.plugin })
    return [{ type: "slash", content: attrs }]
  })

/** What was said in a session, the oldest first, each text once. */
export function getSentPrompts(
  messages: readonly Pick<CodeSessionMessage, "role" | "contentChunks">[]
): EditorContent[] {
  const prompts = new Map<string, EditorContent>()
  for (const { role, contentChunks } of messages) {
    if (role !== "user") continue
    const prompt = getEditableMessageFromContent(contentChunks, new Map())
    const key = JSON.stringify(prompt)
    // It is found where it was sent last.
    prompts.delete(key)
    if (prompt.length > 0) prompts.set(key, prompt)
  }
  return [...prompts.values()]
}

/** Puts new words in the place of the old ones, and leaves everything else of the message where it is. */
export function replaceUserMessageEditableContent(
  current: readonly UserContentInput[],
  edited: readonly UserContentInput[]
): UserContentInput[] {
  const written = edited.filter(isEditable)
  const place = Math.max(0, current.findIndex(isEditable))
  const kept = (parts: readonly UserContentInput[]) => parts.filter((part) => !isEditable(part))
  return [...kept(current.slice(0, place)), ...written, ...kept(current.slice(place))]
}
