import { createLateComponent } from "../../base/design-system/index.ts"
import { useSession } from "../../service/account/index.ts"

const LateChatApps = createLateComponent(
  async () => (await import("./calls/ChatApps.tsx")).ChatApps
)
const LateWebAppsMenu = createLateComponent(
  async () => (await import("./WebAppsMenu.tsx")).WebAppsMenu
)

/** Most organizations have none of it. */
const useHasFlag = (...names: readonly string[]): boolean => {
  const flags = useSession()?.session.organization.featureFlags
  return names.some((name) => flags?.[name] === true)
}

/** Where an app stands beside the chat. It and the desktop can lend their tools to answers. */
export const ChatApps = () =>
  useHasFlag("quorvel_apps_side_panel", "oska_work_app_provided_tools", "oska_work_local_mcp") && (
    <LateChatApps />
  )

export const WebAppsMenu = () => useHasFlag("quorvel_apps_side_panel") && <LateWebAppsMenu />
