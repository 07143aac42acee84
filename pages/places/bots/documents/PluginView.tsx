/*
 * Turns a document's plugin view into the description of an app and shows it in the bot's app tab,
 * tied to the orchestrator's thread. No earlier tool call stands behind it, so the result is null
 * and the path is the only input.
 */
import { useMemo } from "react"
import type { BotDocumentBody } from "#shared/records/bots/documentBodies.ts"
import { toFileNameParts } from "../../../bots/documents/index.ts"
import { LateBotAppTab, useAppThread, type OpenApp } from "../../../bots/thread/index.ts"
import { useBotPageHost } from "../page/BotPageHost.ts"

interface PluginViewProps {
  readonly path: string
  readonly view: Extract<BotDocumentBody, { readonly kind: "plugin_view" }>
  readonly onClose: () => void
}

/** A document as one of the bot's plugins shows it. What the plugin asks for comes through the bot's own thread. */
export function PluginView({ path, view, onClose }: PluginViewProps) {
  const { state, results } = useBotPageHost()
  const threadId = state.orchestrator.id
  useAppThread({ threadId, results, callId: null })
  // Taken apart so that the memo compares plain values: a view that was read again with the same
  // content keeps the same app object.
  const { pluginId, version, server, tool } = view
  // The callId is made from the path, so two documents get different ones while the same document
  // keeps its own.
  const app = useMemo(
    (): OpenApp => ({
      callId: `document ${path}`,
      threadId,
      pluginId,
      version,
      server,
      tool,
      title: toFileNameParts(path).fileName,
      input: { path },
      result: null,
      metadata: undefined
    }),
    [path, threadId, pluginId, version, server, tool]
  )
  return <LateBotAppTab app={app} results={results} onClose={onClose} />
}
