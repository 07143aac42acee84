import { useQuery } from "@tanstack/react-query"
import { useMemo } from "react"
import type { ContentChunk } from "#shared/records/chat/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import type { PluginMention } from "../../composer/index.ts"
import { toLibraryPluginMentions } from "./toLibraryPluginMentions.ts"

/** All messages of a chat ask for the same list. */
const LIBRARY_PLUGINS_STALE_MS = 5 * 60 * 1000

/** What is known of the plugins that a message names. Most name none, and ask for nothing. */
export function useLibraryPluginMentions(
  chunks: readonly ContentChunk[]
): ReadonlyMap<string, PluginMention> {
  const { data } = useQuery(
    procedureUtils.plugins.list.queryOptions(undefined, {
      enabled: chunks.some(namesPlugin),
      staleTime: LIBRARY_PLUGINS_STALE_MS
    }),
    queryClient
  )
  const plugins = data?.plugins
  return useMemo(() => toLibraryPluginMentions(plugins ?? []), [plugins])
}

const namesPlugin = (chunk: ContentChunk): boolean =>
  chunk.type === "inline_tag" && Boolean(chunk["pluginName"])
