/*
 * Has the answer use read_plugin once for each plugin that is tagged in the question and known to
 * the person.
 */
import type { ChatMessage } from "#shared/records/chat/index.ts"
import type { AnswerWriter } from "../answers/AnswerWriter.ts"
import type { PluginStore } from "./PluginStore.ts"

/** Before it says anything, the answer reads the plugins that the question names. */
export function readMentionedPlugins(
  answer: AnswerWriter,
  { contentChunks }: ChatMessage,
  plugins: PluginStore
): void {
  // The value of a tag is compared with ids; pluginName only tells that a plugin is meant.
  const named = new Set(
    (contentChunks ?? []).flatMap((chunk) =>
      chunk.type === "inline_tag" && chunk["pluginName"] ? [chunk["value"]] : []
    )
  )
  if (named.size === 0) return
  // The order is that of the store, and unknown ids are passed over.
  for (const { id, name, displayName, components } of plugins.all()) {
    if (!named.has(id)) continue
    answer.use({
      name: "read_plugin",
      working: `Reading the plugin ${displayName}`,
      done: `Read the plugin ${displayName}`,
      takesMs: 400,
      arguments: () => ({ plugin: name }),
      result: components.map((component) => component.name).join(", ")
    })
  }
}
