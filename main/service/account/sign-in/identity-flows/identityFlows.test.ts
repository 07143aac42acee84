/*
 * Checks the helpers around the identity flows without a network: small builders make flows, and
 * each test compares one helper's result with literal values. The cases run from what a flow
 * offers and which step follows, through request bodies and refused updates, to the links that go
 * out to the browser and come back.
 */
import { ResponseError } from "@ory/client-fetch"
import { describe, expect, it } from "vitest"
import { buildExchangeCallbackURL } from "./buildExchangeCallbackURL.ts"
import { buildStep } from "./buildStep.ts"
import { classifyAuthCallback } from "./classifyAuthCallback.ts"
import { getProviders } from "./getProviders.ts"
import { getVerification } from "./getVerification.ts"
import type { FlowNode, IdentityFlow } from "./identityFlow.ts"
import { toValidationFlow } from "./toValidationFlow.ts"
import { twoFactorBody } from "./twoFactorBody.ts"

const aNode = (name: string, value: unknown, more: Partial<FlowNode> = {}): FlowNode => ({
  group: "default",
  attributes: { name, value, node_type: "input" },
  ...more
})
/**
 * Without the third argument the context holds an undefined provider, so the label has to come
 * from the value.
 */
const aProvider = (value: unknown, group = "oidc", provider?: unknown): FlowNode =>
  aNode("provider", value, {
    group,
    meta: { label: { id: 1, text: "", type: "info", context: { provider } } }
  })
const aFlow = (...nodes: readonly FlowNode[]): IdentityFlow => ({
  id: "flow",
  state: "choose_method",
  ui: { nodes: [...nodes] }
})

it("offers the providers that a flow names in full", () => {
  const flow = aFlow(
    aProvider("google", "oidc", "Google"),
    aProvider("acme", "saml"),
    aProvider(7),
    aProvider("webauthn", "webauthn")
  )
  // The 7 is dropped because it is no string, and "webauthn" because its group is neither oidc nor
  // saml; the order of the rest stays.
  expect(getProviders(flow)).toEqual([
    { label: "Google", method: "oidc", provider: "google" },
    { label: "acme", method: "saml", provider: "acme" }
  ])
})

describe("the step of a login", () => {
  // An empty value still counts as an input, because only the node's presence makes a password
  // available.
  const password = aNode("password", "")
  it.each([
    { when: "nothing is known", nodes: [aNode("identifier", "")], screen: "identifier" },
    {
      when: "an address has no way in",
      nodes: [aNode("identifier", "a@b.example")],
      screen: "identifier"
    },
    {
      when: "an address has a password",
      nodes: [aNode("identifier", "a@b.example"), password],
      screen: "login_methods",
      passwordAvailable: true
    },
    {
      when: "an address has a provider only",
      nodes: [aNode("identifier", "a@b.example"), aProvider("acme", "saml")],
      screen: "login_methods",
      passwordAvailable: false
    }
  ])("when $when", ({ nodes, screen, passwordAvailable }) => {
    // Compared with undefined and not by truthiness, so that the row with false is checked too.
    const step = { screen, ...(passwordAvailable !== undefined && { passwordAvailable }) }
    expect(buildStep("login", aFlow(...nodes))).toMatchObject(step)
  })
})

// The panel's "backup_code" becomes "lookup_secret", both as the method and as the field. A flow
// without a token input sends no csrf_token key.
it("sends the second factor by the service's names", () => {
  const flow = aFlow(aNode("csrf_token", "token"))
  expect([
    twoFactorBody(flow, "totp", "123456"),
    twoFactorBody(aFlow(), "backup_code", "a1")
  ]).toEqual([
    { method: "totp", totp_code: "123456", csrf_token: "token" },
    { method: "lookup_secret", lookup_secret: "a1" }
  ])
})

it("finds the address that waits for its code", () => {
  const flow = { id: "v", verifiable_address: "a@b.example" }
  // The entry that matters stands second, so the search has to go by action and not by position.
  const next = [{ action: "set_ory_session_token" }, { action: "show_verification_ui", flow }]
  expect(getVerification({ continue_with: next })).toEqual({ flowId: "v", email: "a@b.example" })
  expect(getVerification({ session_token: "t" })).toBeNull()
})

/**
 * Every call makes its own Response, since a body can be read only once.
 */
const refusal = (status: number, body: unknown): ResponseError =>
  new ResponseError(new Response(JSON.stringify(body), { status }))

// A 400 carries the form again and gives a flow, a 422 that points elsewhere gives null, and the
// rest are rejected.
it.each([
  {
    when: "the input was refused",
    error: refusal(400, aFlow(aNode("password", undefined))),
    result: { id: "flow" }
  },
  {
    when: "the user goes on elsewhere",
    error: refusal(422, {
      error: { id: "browser_location_change_required" },
      redirect_browser_to: "https://elsewhere.example/"
    }),
    result: null
  },
  { when: "the flow has expired", error: refusal(410, aFlow()), fails: true },
  { when: "the flow is unknown", error: refusal(404, {}), fails: true },
  { when: "the service is down", error: refusal(503, {}), fails: true },
  { when: "no answer came", error: new TypeError("net::ERR_CONNECTION_REFUSED"), fails: true }
])("goes on after an update when $when", async ({ error, result, fails }) => {
  // Compared by identity: the very error that went in has to come out, neither wrapped nor copied.
  if (fails) await expect(toValidationFlow(error)).rejects.toBe(error)
  else if (result) expect(await toValidationFlow(error)).toMatchObject(result)
  else expect(await toValidationFlow(error)).toBeNull()
})

// The second and third service share the prefix "p12-chat.local", but only the second one's domain
// has it shortened to "chat".
it.each([
  {
    service: "https://chat.acme.example/",
    page: "https://chat.acme.example/desktop-auth/complete"
  },
  {
    service: "https://p12-chat.local.oska.test/",
    page: "https://chat.oska.test/desktop-auth/complete"
  },
  {
    service: "https://p12-chat.local.acme.example/",
    page: "https://p12-chat.local.acme.example/desktop-auth/complete"
  }
])("lets the browser come back through $page", ({ service, page }) => {
  const config = { wendleURL: service, activeScheme: "wendle" }
  expect(buildExchangeCallbackURL(config, "de", "attempt")).toBe(
    `${page}?scheme=wendle&state=attempt&locale=de`
  )
})

// With "auth" as the host the path is "", "/" or "/provider"; in the other links the path itself
// starts with "/auth".
it.each([
  { link: "wendle://auth?code=1", type: "TokenExchange" },
  { link: "wendle://auth/?code=1", type: "TokenExchange" },
  { link: "wendle://./auth/session-token-exchange", type: "TokenExchange" },
  { link: "wendle://auth/provider", type: "Provider" },
  { link: "https://chat.acme.example/auth/provider", type: "Provider" },
  { link: "wendle://auth/other", type: "Unsupported", path: "/other" }
])("$link", ({ link, ...callback }) => {
  expect(classifyAuthCallback(new URL(link))).toEqual(callback)
})
