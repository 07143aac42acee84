import { getToolCallDisplayName } from "../../../talk/steps/index.ts"
import { appNameOf } from "../../asks/index.ts"
import type { ToolConnector } from "../items/ThreadItem.ts"

/** Some services give their own name for it where people would read one. */
const SLUG = /^[a-z\d_-]+$/

/** What happens in a connected app: "Gmail · Search messages". */
export function connectorCallTitle({ id, tool, displayName }: ToolConnector): string {
  const isNamed = displayName !== null && !SLUG.test(displayName)
  return `${isNamed ? displayName : appNameOf(id)} · ${getToolCallDisplayName(tool, id)}`
}
