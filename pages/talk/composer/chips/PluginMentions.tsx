import { createContext, useContext, type ReactNode } from "react"
import type { PluginIconRecord } from "../../../parts/plugins/index.ts"

export interface PluginMention {
  readonly icon: PluginIconRecord | null
  /** Of the plugin's page, where it has one. */
  readonly href?: string
}

const PluginMentionsContext = createContext<ReadonlyMap<string, PluginMention>>(new Map())

/** What is known of the plugins that a text may name, by plugin name. */
export function PluginMentionsProvider({
  mentions,
  children
}: {
  readonly mentions: ReadonlyMap<string, PluginMention>
  readonly children: ReactNode
}) {
  return <PluginMentionsContext value={mentions}>{children}</PluginMentionsContext>
}

export function usePluginMention(pluginName: string | undefined): PluginMention | undefined {
  const mentions = useContext(PluginMentionsContext)
  return pluginName ? mentions.get(pluginName) : undefined
}
