import { useDesktop } from "../desktop-api/index.ts"
import { getAppProvidedToolsApi, type AppProvidedToolsApi } from "./getAppProvidedToolsApi.ts"
import { getAppProvidedToolSources, type ChatWithTools } from "./getAppProvidedToolSources.ts"

/** The tools that the assistant of a chat may use beside the service's own, or null. */
export function useChatAppProvidedToolsApi(chat: ChatWithTools): AppProvidedToolsApi | null {
  const { desktopCallbacks, desktopLocalBridge } = getAppProvidedToolSources(chat)
  return useAppProvidedToolsApi(desktopCallbacks || desktopLocalBridge)
}

function useAppProvidedToolsApi(isEnabled: boolean): AppProvidedToolsApi | null {
  const { desktopApi } = useDesktop()
  return getAppProvidedToolsApi(desktopApi, isEnabled)
}
