import type { QueryClient } from "@tanstack/react-query"
import type { AppProvider } from "#shared/records/mcp-apps/AppProvider.ts"

/** What the service's `integrations.readUiResource` is asked with. */
export interface ReadUiResourceInput {
  readonly provider: AppProvider
  readonly uri: string
  readonly htmlByUrl: true
  readonly toolCallId?: string
}

/** A plugin may show something else in each chat, and for each call. */
export function toReadUiResourceInput({
  chatId,
  provider,
  toolCallId,
  uri
}: {
  readonly chatId?: string | undefined
  readonly provider: AppProvider
  readonly toolCallId?: string | undefined
  readonly uri: string
}): ReadUiResourceInput {
  if (provider.type !== "plugin" || chatId === undefined) return { provider, uri, htmlByUrl: true }
  return {
    provider: { ...provider, chatId },
    uri,
    htmlByUrl: true,
    ...(toolCallId !== undefined && { toolCallId })
  }
}

/** Loads the pages of a changed plugin again, of its hidden views too: they show the new one at once. */
export function refreshPluginViewUiResources(
  queryClient: QueryClient,
  changed: { readonly pluginName: string; readonly chatId?: string | undefined }
): Promise<void> {
  return queryClient.invalidateQueries({
    queryKey: [["integrations", "readUiResource"]],
    refetchType: "all",
    predicate: ({ queryKey }) => {
      const { input } = (queryKey[1] ?? {}) as { readonly input?: ReadUiResourceInput }
      const provider = input?.provider
      return (
        provider?.type === "plugin" &&
        provider.pluginName === changed.pluginName &&
        (changed.chatId === undefined || provider.chatId === changed.chatId)
      )
    }
  })
}
