/*
 * Joins a connector, its tools and the stored preferences into the rows that the tool list draws.
 * It is a plain computation without state, which useToolRows runs again when one of the three
 * changes.
 */
import type { Connector } from "#shared/records/connectors/Connector.ts"
import {
  getEffectiveToolPermission,
  type ToolPermission
} from "#shared/records/connectors/toolPermission.ts"
import { toTitleCase } from "#shared/records/connectors/toTitleCase.ts"
import type { ConnectorPreferences, ConnectorTool } from "#shared/service/connectors.ts"
import { isToolExcludedByAdmin } from "../../../../parts/connectors/index.ts"

type ToolVisibility = "everywhere" | "appsOnly"

/** A tool as the user decides on it. */
export interface ToolRow {
  /** As the connector's server calls it. */
  readonly rawName: string
  /**
   * The tool's title, or its raw name in title case where the title is missing or empty.
   */
  readonly name: string
  /**
   * The first line of the trimmed text, or an empty string where there is none: "Reads
   * mail.\nNeeds a folder." gives "Reads mail."
   */
  readonly description: string
  readonly permission: ToolPermission
  readonly isAdminDisabled: boolean
  /** Both are known of MCP connectors only. */
  readonly readOnlyHint?: boolean
  readonly visibility?: ToolVisibility
}

export const toToolRows = (
  connector: Connector,
  tools: readonly ConnectorTool[],
  preferences: ConnectorPreferences
): readonly ToolRow[] => {
  const { id, name: connectorName, computedInfo } = connector
  // Without stored preferences each lookup gives undefined, and the permission then rests on the
  // tool's annotations.
  const stored = preferences[id]?.toolPreferences ?? {}
  return tools.map((tool) => ({
    rawName: tool.name,
    name: tool.title || toTitleCase(tool.name),
    description: tool.description?.trim().split("\n", 1)[0] ?? "",
    permission: getEffectiveToolPermission(stored[tool.name], tool.annotations),
    isAdminDisabled: computedInfo.adminToolConfigurations.some((configuration) =>
      isToolExcludedByAdmin(tool.name, connectorName, configuration)
    ),
    ...(computedInfo.isMCPConnector && {
      readOnlyHint: tool.annotations?.readOnlyHint === true,
      visibility: getToolVisibility(tool)
    })
  }))
}

/**
 * A tool that states no visibility counts as everywhere. One that states it without "model" is for
 * apps only.
 */
const getToolVisibility = ({ visibility }: ConnectorTool): ToolVisibility =>
  visibility && !visibility.includes("model") ? "appsOnly" : "everywhere"
