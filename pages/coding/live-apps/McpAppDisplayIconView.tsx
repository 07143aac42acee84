/*
 * Draws the icon of an app, with the generic kind going to the app icon without any source.
 */
import { PluginIcon } from "../../parts/plugins/index.ts"
import { McpAppIcon } from "../../talk/live-apps/index.ts"
import type { McpAppDisplay } from "./mcpAppDisplay.ts"

export const McpAppDisplayIconView = ({ name, icon }: McpAppDisplay) =>
  icon.type === "plugin" ? (
    <PluginIcon icon={icon.icon} size="chip" />
  ) : (
    <McpAppIcon name={name} src={icon.type === "url" ? icon.src : undefined} />
  )
