/*
 * Checks what the route loaders decide before a plugin page opens: show the page or answer not
 * found. A made-up route context answers the procedures and records what was asked, and outcomeOf
 * turns the end of a loader into a word that can be compared.
 */
import { TRPCClientError } from "@trpc/client"
import { expect, it } from "vitest"
import { aClientEnv } from "../../service/account/examples/aClientEnv.ts"
import { aRouteContext, outcomeOf } from "../../service/routes/examples/aRouteContext.ts"
import { createPluginComponentLoader, expectPluginsAccess, readPlugin } from "./pluginPages.ts"

const pluginId = "b1a6e7d5-0000-4000-8000-000000000001"
/**
 * Returns an answer that throws when it is called, with the code where the client's errors carry
 * it.
 */
const refuse = (code: string) => () => {
  throw new TRPCClientError(code, {
    result: { error: { message: code, code: -32_000, data: { code } } } as never
  })
}

// A missing plugin and a forbidden one look the same to the user. Other failures still open the
// page.
it.each([
  { code: "NOT_FOUND", outcome: "not found" },
  { code: "FORBIDDEN", outcome: "not found" },
  { code: "INTERNAL_SERVER_ERROR", outcome: "page" }
])("a plugin that the service answers with $code: $outcome", async ({ code, outcome }) => {
  const { context } = aRouteContext({ "plugins.get": refuse(code) })
  expect(await outcomeOf(() => readPlugin(context, pluginId))).toBe(outcome)
})

it("opens a plugin that a list has named, whatever the service says of it", async () => {
  const { context, asked } = aRouteContext({ "plugins.get": refuse("NOT_FOUND") })
  const { queryClient, procedureUtils } = context
  // Puts the plugin into the cached list, which lets readPlugin go on without waiting.
  // getListedPlugin reads the app's own query client, so the context has to hold that same client.
  queryClient.setQueryData(procedureUtils.plugins.list.queryKey(), {
    plugins: [{ id: pluginId } as never]
  })
  expect(await outcomeOf(() => readPlugin(context, pluginId))).toBe("page")
  expect(asked).toEqual([`plugins.get {"pluginId":"${pluginId}"}`])
})

// Each row has one unusable part, first the id and then the name. Both must be turned away before
// a request is made.
it.each([
  { pluginId: "7", componentName: "berth-request" },
  { pluginId, componentName: "../secret" }
])("asks nothing for $pluginId, $componentName", async (params) => {
  const { context, asked } = aRouteContext()
  const load = createPluginComponentLoader("skill")
  expect(await outcomeOf(() => load({ context, params }))).toBe("not found")
  expect(asked).toEqual([])
})

it.each([
  { isDeployed: true, isWanted: true, outcome: "page" },
  { isDeployed: false, isWanted: true, outcome: "not found" },
  { isDeployed: true, isWanted: false, outcome: "not found" }
])("opens pages where plugins are there: $isDeployed, $isWanted", async (access) => {
  const { isDeployed, isWanted, outcome } = access
  const env = aClientEnv({ WORK_PLUGINS_ENABLED: isDeployed })
  // Names the feature flags to switch off; an empty list leaves them as the context sets them.
  const off = isWanted ? [] : (["oskaWorkPluginsEnabled"] as const)
  const { context } = aRouteContext({ "client.env": () => env }, off)
  expect(await outcomeOf(() => expectPluginsAccess(context))).toBe(outcome)
})
