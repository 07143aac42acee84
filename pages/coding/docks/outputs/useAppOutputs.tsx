/*
 * Turns the completed apps of a thread into rows with a title, an icon and a way to open them. The
 * filtered and reversed array is a new one at each render, so it passes through useSameWhileEqual
 * before the rows are memoized from it. Opening a row gives the app's panel the part in the form
 * that toControllerPart makes for this session.
 */
import { useMemo, type ReactNode } from "react"
import { useSivoStableCallback } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useLocalPluginDirectory } from "../../../parts/plugins/index.ts"
import {
  mcpAppDisplay,
  McpAppDisplayIconView,
  useMcpAppPanel,
  useThreadMcpApps,
  toControllerPart
} from "../../live-apps/index.ts"
import { useCodeSession } from "../../session/index.ts"
import type { CodeMcpAppPart } from "../../session/index.ts"
import { useSameWhileEqual } from "./useSameWhileEqual.ts"

/** An app with which the session has answered. */
export interface AppOutput {
  readonly key: string
  readonly title: string
  readonly icon: ReactNode
  readonly open: () => void
}

/** Those that have something to show, the latest first. */
export const threadMcpAppResults = (apps: readonly CodeMcpAppPart[]): readonly CodeMcpAppPart[] =>
  apps.filter(({ status }) => status === "completed").toReversed()

/** The list stays the same until there is another app. */
export function useAppOutputs(): readonly AppOutput[] {
  const t = useTranslations("Code.session.thread.mcp_app")
  const { sessionId } = useCodeSession()
  const apps = useSameWhileEqual(threadMcpAppResults(useThreadMcpApps()))
  // The plugin directory is enabled only when a completed app comes from a plugin, as its data
  // serves just for the name and icon.
  const plugins = useLocalPluginDirectory({
    isEnabled: apps.some(({ provider }) => provider?.type === "plugin")
  })
  const panel = useMcpAppPanel()
  // It is a dependency of the memo below, so it needs a lasting identity. A plain arrow function
  // would be new at each render and rebuild every row.
  const open = useSivoStableCallback((part: CodeMcpAppPart, title: string) =>
    panel.open(toControllerPart(part, sessionId), title)
  )
  return useMemo(
    () =>
      apps.map((part) => {
        const display = mcpAppDisplay(part, plugins, t("default_app_name"))
        return {
          key: part.toolCall.id,
          title: display.name,
          icon: <McpAppDisplayIconView {...display} />,
          open: () => open(part, display.name)
        }
      }),
    [apps, plugins, t, open]
  )
}
