import { keepPreviousData, useQuery } from "@tanstack/react-query"
import { useMemo } from "react"
import { parseToolCallArguments } from "#shared/records/tool-calls/index.ts"
import type { AppTool, PluginVersion } from "#shared/service/bots/plugins.ts"
import type { ChunkOf } from "#shared/service/code/chunks.ts"
import type { CodeSessionMessage } from "#shared/service/code/messages.ts"
import { useDadiVudTRPC } from "../../procedures/index.ts"

/** More are asked for by nobody who reads a thread from its end. */
const MAX_APP_VERSIONS = 20
const APPS_FRESH_FOR_MS = 60_000

/** An app as one call has shown it. */
export interface ToolApp extends AppTool {
  readonly callId: string
  readonly input: Readonly<Record<string, unknown>>
  /** As the bot has read it. */
  readonly result: unknown
  /** What the app's server has said for the app alone. */
  readonly metadata: ChunkOf<"tool_call">["publicMetadata"]
}

type AppTools = ReadonlyMap<string, AppTool>
export const NO_APP_TOOLS: AppTools = new Map()

const keyOf = ({ pluginId, version }: PluginVersion, tool: string): string =>
  JSON.stringify([pluginId, version, tool])

const pluginOf = ({ plugin }: Pick<ChunkOf<"tool_call">, "plugin">): PluginVersion | null =>
  plugin?.id !== undefined && plugin.version !== undefined
    ? { pluginId: plugin.id, version: plugin.version }
    : null

/** Of the plugins that have been at work in a thread, the newest ones. */
export function pluginVersionsOf(
  messages: readonly CodeSessionMessage[]
): readonly PluginVersion[] {
  const found = new Map<string, PluginVersion>()
  for (let at = messages.length - 1; at >= 0; at--) {
    for (const plugin of pluginsOf(messages[at]!)) {
      found.set(keyOf(plugin, ""), plugin)
      if (found.size === MAX_APP_VERSIONS) return sorted(found)
    }
  }
  return sorted(found)
}

/** Each piece of an answer comes with all messages before it. */
const knownPlugins = new WeakMap<CodeSessionMessage, readonly PluginVersion[]>()

function pluginsOf(message: CodeSessionMessage): readonly PluginVersion[] {
  const known = knownPlugins.get(message)
  if (known) return known
  const plugins = message.contentChunks
    .flatMap((chunk) => (chunk.type === "tool_call" ? (pluginOf(chunk) ?? []) : []))
    .toReversed()
  knownPlugins.set(message, plugins)
  return plugins
}

const sorted = (found: ReadonlyMap<string, PluginVersion>): readonly PluginVersion[] =>
  [...found].toSorted(([one], [other]) => (one < other ? -1 : 1)).map(([, plugin]) => plugin)

/** Tools of the thread's plugins that show an app. */
export function useAppTools(botId: string, messages: readonly CodeSessionMessage[]): AppTools {
  const { plugins: procedures } = useDadiVudTRPC()
  const versions = JSON.stringify(pluginVersionsOf(messages))
  const plugins = useMemo(() => JSON.parse(versions) as PluginVersion[], [versions])
  const { data } = useQuery({
    ...procedures.apps.queryOptions({ botId, plugins }),
    enabled: plugins.length > 0,
    placeholderData: keepPreviousData,
    staleTime: APPS_FRESH_FOR_MS,
    retry: false
  })
  return useMemo(
    () =>
      data && plugins.length > 0
        ? new Map(data.apps.map((app) => [keyOf(app, app.tool), app]))
        : NO_APP_TOOLS,
    [data, plugins]
  )
}

/** The app that a call has shown, if its tool has one. */
export function toolAppOf(chunk: ChunkOf<"tool_call">, appTools: AppTools): ToolApp | null {
  const plugin = pluginOf(chunk)
  const dot = chunk.name.indexOf(".")
  const app = plugin && dot !== -1 ? appTools.get(keyOf(plugin, chunk.name.slice(dot + 1))) : null
  return app ? toToolApp(app, chunk) : null
}

export const toToolApp = (tool: AppTool, call: ChunkOf<"tool_call">): ToolApp => ({
  ...tool,
  callId: call.id,
  input: parseToolCallArguments(call.publicArguments),
  result: call.publicResult,
  metadata: call.publicMetadata
})
