import { expect, it } from "vitest"
import type { DetectedAuthMethod } from "#shared/service/connectors.ts"
import {
  authTypes,
  findServerProblem,
  getAuthDetectionTransition,
  isAuthMethodOptionDisabled,
  toConnectorServer,
  type AuthType
} from "./authDetection.ts"
import { hasUrlCredentials } from "./urlCredentials.ts"

it.each([
  ["no address", false],
  ["ftp://nora:low@a.example", false],
  ["https://nora@a.example", true],
  ["https://a.example/mcp?API-Key=7", true],
  ["https://a.example/mcp?api_key=", false],
  ["https://a.example/token/7", false],
  ["https://a.example/#access_token=7", true],
  ["https://a.example/?sig=7&sv=2026-1-2", false],
  ["https://a.example/?sig=7&sv=x&sv=2026-01-02", true],
  ["https://a.example/?Signature=7&Key-Pair-Id=8", false],
  ["https://a.example/?Signature=7&Key-Pair-Id=8&Policy=9", true],
  ["https://maps.googleapis.com/maps/api/js?key=7", true],
  ["https://maps.googleapis.com/maps?key=7", false],
  ["https://a.azurewebsites.net/api/mcp?code=7", true],
  ["https://azurewebsites.net/api/mcp?code=7", false]
])("%s carries credentials: %s", (url, has) => {
  expect(hasUrlCredentials(url)).toBe(has)
})

it.each<[DetectedAuthMethod, AuthType | null, AuthType | null, boolean]>([
  ["NO_AUTH", "HTTP", "NO_AUTH", false],
  ["HTTP", "OAUTH2", "HTTP", false],
  ["OAUTH2", "HTTP", null, false],
  ["OAUTH2", null, "OAUTH2", false],
  ["OAUTH2_CLIENT_INFO_REQUIRED", "HTTP", null, false],
  ["OAUTH2_CLIENT_INFO_REQUIRED", "NO_AUTH", "OAUTH2", true],
  ["INVALID_HTTP", null, "HTTP", false],
  ["INVALID", "OAUTH2", null, false]
])("a server that says %s moves %s to %s", (method, current, next, opens) => {
  expect(getAuthDetectionTransition(method, current)).toEqual({
    nextAuthType: next,
    shouldOpenOAuthAdvanced: opens
  })
})

it.each<[DetectedAuthMethod | null, readonly AuthType[]]>([
  [null, ["NO_AUTH", "HTTP"]],
  ["NO_AUTH", ["NO_AUTH", "HTTP"]],
  ["HTTP", ["HTTP"]],
  ["OAUTH2_CLIENT_INFO_REQUIRED", ["HTTP", "OAUTH2"]]
])("of a server that says %s, %j can be chosen", (detected, open) => {
  expect(authTypes.filter((type) => !isAuthMethodOptionDisabled(type, detected))).toEqual(open)
})

const server = "https://a.example/mcp"
const values = { server, headerName: "Key", headerValue: "", clientId: "oska", clientSecret: "" }

it("sends nothing that belongs to another way to sign in", () => {
  expect(toConnectorServer({ ...values, authType: "HTTP" })).toEqual({ server })
  expect(toConnectorServer({ ...values, authType: "HTTP", headerValue: "7" })).toEqual({
    server,
    headers: { Key: "7" }
  })
  expect(toConnectorServer({ ...values, authType: "OAUTH2", headerValue: "7" })).toEqual({
    server,
    auth_data: { client_id: "oska" }
  })
})

const headers = { Key: "7" }

it.each<[DetectedAuthMethod, object, string | undefined]>([
  ["INVALID", {}, "no_server"],
  ["NO_AUTH", {}, undefined],
  ["HTTP", {}, "header_missing"],
  ["HTTP", { headers }, undefined],
  ["OAUTH2", {}, undefined],
  ["OAUTH2", { headers }, "header_refused"],
  ["OAUTH2_CLIENT_INFO_REQUIRED", {}, "client_missing"]
])("says of a server with %s and %j: %s", (method, request, reason) => {
  expect(findServerProblem({ authMethod: method }, { server, ...request })?.reason).toBe(reason)
})
