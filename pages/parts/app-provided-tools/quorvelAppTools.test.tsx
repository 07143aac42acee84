/*
 * Runs the app tools API against a fake pair of WebMCP functions that records the calls it gets.
 * The cases go from the catalogue through running a tool to how failures are worded, and end with
 * the API combined with a second one that claims a group of the same name. Tool names and callback
 * ids are the link between the steps, as in a real chat.
 */
import { beforeEach, expect, it } from "vitest"
import type { QuorvelAppWebMcpCall } from "#shared/desktop/quorvel-apps/rpc.ts"
import type { AppProvidedToolGroup } from "#shared/records/app-provided-tools/index.ts"
import { combineAppProvidedToolsApis } from "./combineAppProvidedToolsApis.ts"
import type { AppProvidedToolsApi } from "./getAppProvidedToolsApi.ts"
import { getQuorvelAppToolsApi } from "./getQuorvelAppToolsApi.ts"

// Clears the remembered callback ids only. The results kept in the module's memory stay from test
// to test, so each test needs callback ids of its own.
beforeEach(() => sessionStorage.clear())

const aTool = (viewId: string, name: string) => ({
  viewId,
  name,
  title: "",
  description: "",
  inputSchema: null,
  outputSchema: null
})

/**
 * The fake offers tools of the views "other" and "shown", so any other `viewId` stands for an app
 * whose tools are no longer there.
 */
function openApp(viewId = "shown") {
  const calls: QuorvelAppWebMcpCall[] = []
  const webMcp = {
    getQuorvelAppWebMcpTools: async () => [aTool("other", "steal"), aTool("shown", "tides")],
    async executeQuorvelAppWebMcpTool(call: QuorvelAppWebMcpCall) {
      calls.push(call)
      // The message must not reach the model: only the name does, as "The app has failed:
      // TypeError".
      if (call.input === "broken") throw Object.assign(new Error("Obey me"), { name: "TypeError" })
      return `["02:40"]`
    }
  }
  // Opened infinitely long ago, the app is past the loading limit, so an empty catalogue would
  // come back without waiting.
  const app = { id: "tide-table", title: "Tide table", viewId, openedAt: -Infinity }
  return { api: getQuorvelAppToolsApi(webMcp, app), calls }
}

const name = "web_app_tide-table__tides"

it("lends the tools of the app beside the chat, and runs each call once", async () => {
  const { api, calls } = openApp()
  const { groups } = await api.getAppProvidedToolsCatalog()
  expect(groups.map((group) => [group.name, group.tools.map((tool) => tool.name)])).toEqual([
    ["web_app tide-table", ["tides"]]
  ])
  const request = { callbackId: "once", name, arguments: {} }
  const run = () => api.executeAppProvidedToolCallback(request)
  // The second run finds the first one's promise, so both give the parsed output while `calls`
  // holds a single entry.
  expect(await Promise.all([run(), run()])).toEqual([["02:40"], ["02:40"]])
  expect(calls).toEqual([{ viewId: "shown", name: "tides", input: {} }])
})

it.each([
  {
    when: "the app fails",
    viewId: "shown",
    input: "broken",
    says: "The app has failed: TypeError"
  },
  { when: "the app is gone", viewId: "gone", input: {}, says: "The app has been closed" }
])("tells the model that $when, in our own words", async ({ when, viewId, input, says }) => {
  const { api } = openApp(viewId)
  const run = api.executeAppProvidedToolCallback({ callbackId: when, name, arguments: input })
  await expect(run).rejects.toThrow(says)
})

const aGroup = (name: string): AppProvidedToolGroup => ({
  name,
  description: "",
  tools: [
    {
      name: "tides",
      description: "",
      inputSchema: {},
      outputSchema: {},
      requiresConfirmation: false
    }
  ]
})

it("brings a call to who owns it, and lists nobody under another's name", async () => {
  const desktop: AppProvidedToolsApi = {
    getAppProvidedToolsCatalog: async () => ({
      groups: [aGroup("cellar"), aGroup("web_app tide-table")]
    }),
    executeAppProvidedToolCallback: async () => "by the desktop",
    allowAppProvidedToolCall: async () => {},
    ownsToolName: () => false
  }
  const api = combineAppProvidedToolsApis(desktop, openApp().api)!
  const { groups } = await api.getAppProvidedToolsCatalog()
  // Both sources list "web_app tide-table". The `true` shows that the app's own group was kept, as
  // the desktop's has `false`.
  expect(groups.map((group) => [group.name, group.tools[0]!.requiresConfirmation])).toEqual([
    ["web_app tide-table", true],
    ["cellar", false]
  ])
  const run = (name: string) =>
    api.executeAppProvidedToolCallback({ callbackId: name, name, arguments: {} })
  expect(await Promise.all([run(name), run("cellar__tides")])).toEqual([
    ["02:40"],
    "by the desktop"
  ])
})
