/*
 * Describes to the dock the tab for an app: its title, icon, content and the input it accepts.
 * That input is just the id of a tool call, from which the tab finds its app again.
 */
import { useMemo } from "react"
import { z } from "zod"
import { createLateComponent, IconApplications } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { PanelContribution } from "../../../panels/dock/index.ts"
import { McpAppTabTitle } from "./McpAppTabTitle.tsx"
import { MCP_APP_PANEL_KIND, type McpAppPanelInput } from "./useMcpAppPanel.ts"

const InputSchema: z.ZodType<McpAppPanelInput> = z.object({ toolCallId: z.string() })

/**
 * The import sits inside a function, so loading this module does not yet load the tab's own code.
 */
const LateMcpAppTab = createLateComponent<McpAppPanelInput>(
  async () => (await import("./McpAppTab.tsx")).McpAppTab
)

/** The kind of tab in which an app of the session stands. Apps open it themselves. */
export function useMcpAppPanelContribution(): PanelContribution {
  const t = useTranslations("Code.session.thread.mcp_app")
  return useMemo(
    () => ({
      kind: MCP_APP_PANEL_KIND,
      label: t("default_app_name"),
      icon: <IconApplications size={16} />,
      renderTabTitle: () => <McpAppTabTitle />,
      preferredEdge: "right",
      restoreOn: "reload",
      canReopen: false,
      acceptsInput: (input) => InputSchema.safeParse(input).success,
      render({ input }) {
        // Parsed here too, so that rendering does not depend on an earlier check; input that does
        // not fit draws nothing.
        const { data } = InputSchema.safeParse(input)
        return data && <LateMcpAppTab {...data} />
      }
    }),
    [t]
  )
}
