import type { PageDesktopAPI } from "../../base/desktop-api/index.ts"

/** What a chat does with tools that are not the service's. */
export interface AppProvidedToolsApi extends Pick<
  PageDesktopAPI,
  "getAppProvidedToolsCatalog" | "executeAppProvidedToolCallback" | "allowAppProvidedToolCall"
> {
  /** Whether a tool is of this kind though no catalogue lists it. */
  readonly ownsToolName: (name: string) => boolean
}

/** The desktop's tools. Null where there is no desktop, or where they are not wanted. */
export function getAppProvidedToolsApi(
  desktopApi: PageDesktopAPI | null,
  isEnabled: boolean
): AppProvidedToolsApi | null {
  if (!isEnabled || !desktopApi) return null
  const { getAppProvidedToolsCatalog, executeAppProvidedToolCallback, allowAppProvidedToolCall } =
    desktopApi
  return {
    getAppProvidedToolsCatalog,
    executeAppProvidedToolCallback,
    allowAppProvidedToolCall,
    ownsToolName: () => false
  }
}
