import {
  createAppProvidedToolsRegistry,
  type AppProvidedToolsRegistry,
  type RegisteredGroup
} from "./createAppProvidedToolsRegistry.ts"
import type { ToolPermissionPolicy } from "./ToolPermissionPolicy.ts"

/** Opens a tab of the app's window, and what the user lets it do on the work surface. */
const DESKTOP_OPEN_TAB_CLIENT_TOOL = "desktop-panels.open_tab"
const WORK_OPEN_TAB_POLICY_NAME = "work.open_tab"

/** The desktop's own tools for Work. No answer is given again that the user would not allow any more. */
export function makeWorkAppProvidedTools(
  groups: readonly RegisteredGroup[],
  policy: Pick<ToolPermissionPolicy, "generation">
): Pick<AppProvidedToolsRegistry, "getCatalog" | "executeCallback"> {
  const registry = createAppProvidedToolsRegistry(groups)
  const readGenerations = () =>
    [DESKTOP_OPEN_TAB_CLIENT_TOOL, WORK_OPEN_TAB_POLICY_NAME].map((name) => policy.generation(name))
  let known = readGenerations()

  const syncPolicyGenerationSync = (): void => {
    const generations = readGenerations()
    if (generations.every((generation, index) => generation === known[index])) return
    known = generations
    registry.forgetFinished()
  }
  return {
    getCatalog: registry.getCatalog,
    executeCallback(request) {
      syncPolicyGenerationSync()
      return registry.executeCallback(request)
    }
  }
}
