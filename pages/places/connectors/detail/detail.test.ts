import { expect, it } from "vitest"
import type { ConnectionCredential } from "#shared/records/connectors/Connector.ts"
import { aConnector } from "../../../parts/connectors/examples/aConnector.ts"
import { buildCredentialReconnectHandler } from "./connections/buildCredentialReconnectHandler.ts"
import { buildConnectorDebuggerUrl, stripServerUrlCredentials } from "./connectorDebuggerUrl.ts"
import { aCredential } from "./examples/aCredential.ts"
import { buildConnectorConnectHandler } from "./header/buildConnectorConnectHandler.ts"
import { getAuthTypeLabelKey } from "./header/getAuthTypeLabelKey.ts"
import { toToolRows } from "./tools/toolRows.ts"

it.each([
  ["a connector without any method", undefined, false, "authTypeNone"],
  ["one that connects at once", "none", true, "authTypeNone"],
  ["one that wants headers", "none", false, "authTypeCustom"],
  ["an app", "slack_app", false, "authTypeSlackApp"]
] as const)("says how people sign in to %s", (_, method, hasEmptyAuth, key) => {
  const supported_auth_methods = method ? [{ method_type: method }] : []
  expect(getAuthTypeLabelKey(aConnector({ supported_auth_methods }, { hasEmptyAuth }))).toBe(key)
})

it.each([
  ["at once, also with credentials", { hasEmptyAuth: true, hasCredentials: true }, "at once"],
  ["in the browser", { hasAuthLink: true }, expect.stringMatching(/^mail_cred\d{8} for Mail$/)],
  ["with another sign-in", { hasAuthLink: true, hasCredentials: true }, "asks"],
  ["with a token", {}, "asks"]
])("connects %s", (_, computedInfo, way) => {
  const ways: unknown[] = []
  const connect = (isConnecting: boolean) =>
    buildConnectorConnectHandler({
      connector: aConnector({ name: "mail" }, computedInfo),
      connectorDisplayName: "Mail",
      isConnecting,
      onConnectDefault: () => ways.push("at once"),
      onOAuthConnect: ({ name, title }) => ways.push(`${name} for ${title}`),
      onOpenDialog: () => ways.push("asks")
    })
  connect(true)()
  expect(ways).toEqual([])
  connect(false)()
  expect(ways).toEqual([way])
})

it.each<[ConnectionCredential["scope"], boolean, string | undefined]>([
  ["System", true, "signs in to 7 as mine"],
  ["User", false, "edits mine"],
  ["System", false, undefined]
])("renews a credential of scope %s, signing in: %s", (scope, usesAuthorizationCodeFlow, way) => {
  let done: string | undefined
  buildCredentialReconnectHandler({
    connectorId: "7",
    credential: aCredential("mine", { scope }),
    usesAuthorizationCodeFlow,
    onOAuthReconnect: (id, name) => (done = `signs in to ${id} as ${name}`),
    onEditCredential: ({ name }) => (done = `edits ${name}`)
  })?.()
  expect(done).toBe(way)
})

it("shows a tool as its user and the administrators want it", () => {
  const connector = aConnector(
    { id: "7", name: "drive" },
    { isMCPConnector: true, adminToolConfigurations: [{ exclude: ["delete"] }] }
  )
  const tools = [
    { name: "read_all", description: "Reads.\nA lot.", annotations: { readOnlyHint: true } },
    { name: "drive_delete", title: "Delete", visibility: ["app" as const] }
  ]
  const chosen = { isEnabled: null, toolPreferences: { read_all: "ask" as const } }
  expect(toToolRows(connector, tools, { "7": chosen })).toEqual([
    {
      rawName: "read_all",
      name: "Read All",
      description: "Reads.",
      permission: "ask",
      isAdminDisabled: false,
      readOnlyHint: true,
      visibility: "everywhere"
    },
    {
      rawName: "drive_delete",
      name: "Delete",
      description: "",
      permission: "ask",
      isAdminDisabled: true,
      readOnlyHint: false,
      visibility: "appsOnly"
    }
  ])
})

it("leads to the debugger without any secret of the server's address", () => {
  const serverUrl = "https://me:key@a.b/mcp?q=1%202&API_KEY=7&Token=8#token"
  const harmless = "https://a.b/mcp?q=1%202"
  expect(stripServerUrlCredentials(serverUrl)).toBe(harmless)
  expect(stripServerUrlCredentials("no address")).toBe("no address")
  const query = `server_url=${encodeURIComponent(harmless)}`
  const to = (debuggerPath: string) => buildConnectorDebuggerUrl({ debuggerPath, serverUrl })
  expect(to("/debug?a=1#top")).toBe(`/debug?a=1&${query}#top`)
  expect(to("https://debug.example/x")).toBe(`https://debug.example/x?${query}`)
})
