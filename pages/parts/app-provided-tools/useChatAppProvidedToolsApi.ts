/*
 * Joins two sources of tools for a chat: the desktop's, and those of the web app open beside it.
 * The chat's sources decide which of them take part, and both results are memoised so that the
 * combined API keeps its identity between renders while its inputs do.
 */
import { useMemo } from "react"
import { useDesktop } from "../../base/desktop-api/index.ts"
import { useDesktopQuorvelAppWebMcp } from "../web-apps/index.ts"
import { combineAppProvidedToolsApis } from "./combineAppProvidedToolsApis.ts"
import { getAppProvidedToolsApi, type AppProvidedToolsApi } from "./getAppProvidedToolsApi.ts"
import { getAppProvidedToolSources, type ChatWithTools } from "./getAppProvidedToolSources.ts"
import { getQuorvelAppToolsApi, type OpenQuorvelApp } from "./getQuorvelAppToolsApi.ts"

export interface ChatWithApp extends ChatWithTools {
  /** Stands beside it. */
  readonly openApp: OpenQuorvelApp | null
}

/** The tools that the assistant of a chat may use beside the service's own, or null. */
export function useChatAppProvidedToolsApi(chat: ChatWithApp): AppProvidedToolsApi | null {
  const { openApp } = chat
  const { desktopCallbacks, desktopLocalBridge, quorvelAppPanel } = getAppProvidedToolSources(chat)
  const desktopTools = useAppProvidedToolsApi(desktopCallbacks || desktopLocalBridge)
  const webMcp = useDesktopQuorvelAppWebMcp()
  // An API is made even when `openApp` is null: it lists no groups, yet still answers a late call
  // with "The app has been closed".
  return useMemo(
    () =>
      combineAppProvidedToolsApis(
        desktopTools,
        webMcp && quorvelAppPanel ? getQuorvelAppToolsApi(webMcp, openApp) : null
      ),
    [desktopTools, webMcp, quorvelAppPanel, openApp]
  )
}

function useAppProvidedToolsApi(isEnabled: boolean): AppProvidedToolsApi | null {
  const { desktopApi } = useDesktop()
  return useMemo(() => getAppProvidedToolsApi(desktopApi, isEnabled), [desktopApi, isEnabled])
}
