import { useMemo } from "react"
import type { ContentChunk } from "#shared/records/chat/index.ts"
import { useLibraryPlugins } from "../../../parts/plugins/index.ts"
import type { PluginMention } from "../../composer/index.ts"
import { toLibraryPluginMentions } from "./toLibraryPluginMentions.ts"

/** What is known of the plugins that a message names. Most name none, and ask for nothing. */
export function useLibraryPluginMentions(
  chunks: readonly ContentChunk[]
): ReadonlyMap<string, PluginMention> {
  const plugins = useLibraryPlugins({ isEnabled: chunks.some(namesPlugin) })
  return useMemo(() => toLibraryPluginMentions(plugins ?? []), [plugins])
}

const namesPlugin = (chunk: ContentChunk): boolean =>
  chunk.type === "inline_tag" && Boolean(chunk["pluginName"])
