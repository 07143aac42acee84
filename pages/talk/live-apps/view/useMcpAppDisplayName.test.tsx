/*
 * Checks that the name of a plugin's app comes from the plugin list of the service, not from the
 * plugin's technical name or the tool.
 */
import { expect, it } from "vitest"
import { page } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { answerService } from "../../../service/account/examples/answerService.ts"
import type { McpAppPart } from "../../message-model/index.ts"
import { useMcpAppDisplayName } from "./useMcpAppDisplayName.ts"

/**
 * `pluginName` must equal a `name` in the list answered below, because the hook finds the display
 * name by it.
 */
const part: McpAppPart = {
  type: "mcp_app_resource",
  uri: "ui://log",
  integrationId: "",
  toolCall: { type: "tool_call", id: "1", name: "show", isDone: true },
  provider: { type: "plugin", pluginName: "cheese-log" }
}
const Name = () => <p>{useMcpAppDisplayName(part)}</p>

it("calls the app of a plugin as the plugin is called elsewhere", async () => {
  answerService({
    "plugins.list": () => ({ plugins: [{ name: "cheese-log", displayName: "Cheese log" }] })
  })
  await mount(<Name />)
  await expect.element(page.getByText("Cheese log")).toBeVisible()
})
