import {
  APP_PROVIDED_TOOL_LIMITS,
  countTools,
  getAppProvidedToolTaskName,
  type AppProvidedToolGroup,
  type AppProvidedToolsCatalog
} from "#shared/records/app-provided-tools/index.ts"
import type { AppProvidedToolsApi } from "./getAppProvidedToolsApi.ts"

/** One interface for the tools of the desktop and of web apps. A call goes to whoever owns its name. */
export function combineAppProvidedToolsApis(
  desktop: AppProvidedToolsApi | null,
  webApps: AppProvidedToolsApi | null
): AppProvidedToolsApi | null {
  if (!desktop || !webApps) return desktop ?? webApps
  const ownerOf = ({ name }: { readonly name: string }) =>
    webApps.ownsToolName(name) ? webApps : desktop
  const isReached = ({ name, tools }: AppProvidedToolGroup): boolean =>
    !tools.some((tool) => webApps.ownsToolName(getAppProvidedToolTaskName(name, tool.name)))
  return {
    async getAppProvidedToolsCatalog() {
      const [apps, own] = await Promise.all([listGroups(webApps), listGroups(desktop)])
      // The user has just opened the app: its tools come first where there are too many.
      return { groups: takeWithinLimits([...apps, ...own.filter(isReached)]) }
    },
    executeAppProvidedToolCallback: (request) =>
      ownerOf(request).executeAppProvidedToolCallback(request),
    allowAppProvidedToolCall: (call) => ownerOf(call).allowAppProvidedToolCall(call),
    ownsToolName: (name) => webApps.ownsToolName(name) || desktop.ownsToolName(name)
  }
}

/** When one of them fails, the tools of the other are still there. */
const listGroups = (api: AppProvidedToolsApi): Promise<AppProvidedToolsCatalog["groups"]> =>
  api.getAppProvidedToolsCatalog().then(
    ({ groups }) => groups,
    () => []
  )

function takeWithinLimits(groups: readonly AppProvidedToolGroup[]): AppProvidedToolGroup[] {
  const taken: AppProvidedToolGroup[] = []
  for (const group of groups) {
    const isFull =
      taken.length === APP_PROVIDED_TOOL_LIMITS.groups ||
      countTools([...taken, group]) > APP_PROVIDED_TOOL_LIMITS.toolsInAll
    if (!isFull) taken.push(group)
  }
  return taken
}
