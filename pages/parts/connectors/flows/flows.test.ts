/*
 * Checks the pure functions around connecting: the addresses a sign-in returns to, an
 * administrator's tool lists, the lookup of requested connectors, a card's status and what the
 * assistant is told. The tables for the last two each spread a few changed fields over a shared
 * base state, so a row shows just what matters to its outcome.
 */
import { expect, it } from "vitest"
import type { Connector } from "#shared/records/connectors/Connector.ts"
import { aConnector, ready } from "../examples/aConnector.ts"
import { buildConnectorStartChatRoute } from "./buildConnectorStartChatRoute.ts"
import {
  buildConnectorAuthDesktopCallbackUrl,
  buildConnectorRedirectUrl,
  withConnectionCheckParam
} from "./connectorRedirects.ts"
import { buildConnectorByIdWithRequestedAliases } from "./enable-connector/connectorLookup.ts"
import {
  getEnableConnectorCardStatus,
  getEnableConnectorResumeResult,
  type EnableConnectorCardState,
  type EnableConnectorProgress
} from "./enable-connector/enableConnector.ts"
import { isToolExcludedByAdmin } from "./isToolExcludedByAdmin.ts"

const path = "https://cloud.example/connections/oauth/desktop"

it.each([
  [undefined, `${path}?scheme=wendle`],
  [
    "https://evil.example/a?b=1#c",
    `${path}?scheme=wendle&return_to=${encodeURIComponent("/a?b=1#c")}`
  ]
])("comes back through the service to %s", (returnPath, url) => {
  const callback = { remoteWendleUrl: "https://cloud.example", scheme: "wendle", returnPath }
  expect(buildConnectorAuthDesktopCallbackUrl(callback)).toBe(url)
})

// An error's message need only contain the given text.
it.each([
  ["", "NEXT_PUBLIC_WENDLE_URL is required"],
  ["http://cloud.example", "requires an HTTPS"]
])("begins no sign-in for a service at %j", (remoteWendleUrl, message) => {
  const callback = { remoteWendleUrl, scheme: "wendle" }
  expect(() => buildConnectorAuthDesktopCallbackUrl(callback)).toThrow(message)
})

it("adds to addresses what the next page needs", () => {
  expect(buildConnectorRedirectUrl("https://a.b/c?d=1", "mail")).toBe(
    "https://a.b/c?d=1&connector=mail"
  )
  // What is not an absolute address comes back unchanged, without the connector.
  expect(buildConnectorRedirectUrl("c?d", "mail")).toBe("c?d")
  expect(withConnectionCheckParam("/connections?a=1#b")).toBe(
    "/connections?a=1&connection_check=true#b"
  )
  const start = { productType: "work", integrationId: "7", promptExample: "Any mail?" } as const
  expect(buildConnectorStartChatRoute(start)).toBe("/work?draft=Any+mail%3F&integrations=7")
})

// "drive_delete" of "drive" also goes by "delete" and "drive.delete", in any case. A list of
// allowed tools that names none of these keeps the tool away, an empty one doesn't, and in the
// last row the exclusion wins over the permission.
it.each([
  [undefined, false],
  [{ include: [] }, false],
  [{ include: ["read"] }, true],
  [{ include: ["drive_DELETE"] }, false],
  [{ exclude: ["delete"] }, true],
  [{ exclude: ["drive.delete"], include: ["delete"] }, true]
])("an administrator's %j keeps a tool away: %s", (configuration, isExcluded) => {
  expect(isToolExcludedByAdmin("drive_delete", "drive", configuration)).toBe(isExcluded)
})

it("finds the connectors that the assistant asks for by any of their names", () => {
  const connectors = [
    aConnector({ id: "1", name: "post", title: "Harbour mail" }),
    aConnector({ id: "2", name: "post_2", title: "Harbour Mail" }),
    aConnector({ id: "3", name: "github" }),
    aConnector({ id: "4", name: "github_app" })
  ]
  // In turn: an id, a title shared by two connectors where the first in the list wins, a word for
  // which "github_app" goes before "github", and a word that nothing matches.
  const requestedConnectorIds = ["2", "harbour-mail", "GitHub", "fax"]
  const found = buildConnectorByIdWithRequestedAliases({ connectors, requestedConnectorIds })
  expect(requestedConnectorIds.map((id) => found.get(id)?.id)).toEqual(["2", "1", "4", undefined])
})

const waiting: EnableConnectorCardState = {
  isCanceled: false,
  hasMalformedAnswer: false,
  isConnected: false,
  isSkipped: false,
  isListLoaded: true,
  authFlow: "oauth",
  hasAuthenticationFailed: false,
  hasStarted: false,
  isDialogOpen: false,
  mode: "connect"
}

// Rows with two conditions pin which is asked first: a canceled card stays canceled though
// connected, and an unsupported connector is unavailable even after a start. Reordering the checks
// in the function would break them.
it.each<[Partial<EnableConnectorCardState>, string]>([
  [{ isCanceled: true, isConnected: true }, "canceled"],
  [{ isConnected: true, isSkipped: true }, "connected"],
  [{ isListLoaded: false, mode: "reconnect" }, "waiting"],
  [{ authFlow: "unsupported", hasStarted: true }, "unavailable"],
  [{ hasAuthenticationFailed: true, isDialogOpen: true }, "authentication_failed"],
  [{ mode: "reconnect" }, "reconnection_required"],
  [{}, "connection_required"]
])("a card with %j is %s", (state, status) => {
  expect(getEnableConnectorCardStatus({ ...waiting, ...state })).toBe(status)
})

/**
 * The expected results rely on `aConnector` using the name as the id when none is given.
 */
const byId = (connectors: readonly Connector[]) => new Map(connectors.map((c) => [c.id, c]))
/**
 * One of each kind: "mail" is connected already, "fax" is not in the list and so counts as denied,
 * and "notes" is still open, which holds back the whole result.
 */
const asked: EnableConnectorProgress = {
  requestedConnectorIds: ["mail", "fax", "notes"],
  connectorById: byId([aConnector({ name: "mail" }, ready), aConnector({ name: "notes" })]),
  succeededIds: new Set(),
  skippedIds: new Set(),
  mode: "connect"
}
const result = (connectedConnectorIds: string[], deniedConnectorIds: string[]) => ({
  connectedConnectorIds,
  deniedConnectorIds
})

// In the last row "notes" has succeeded, but "mail" has not been connected anew. Its old
// connection doesn't count when reconnecting, so the assistant still waits.
it.each<[string, Partial<EnableConnectorProgress>, unknown]>([
  ["while one is open", {}, null],
  ["while the list loads", { connectorById: null, skippedIds: new Set(["notes"]) }, null],
  ["once it is skipped", { skippedIds: new Set(["notes"]) }, result(["mail"], ["fax", "notes"])],
  [
    "once it is connected",
    { succeededIds: new Set(["notes"]) },
    result(["mail", "notes"], ["fax"])
  ],
  ["for a new connection", { succeededIds: new Set(["notes"]), mode: "reconnect" }, null]
])("tells the assistant %s", (_, progress, told) => {
  expect(getEnableConnectorResumeResult({ ...asked, ...progress })).toEqual(told)
})
