/*
 * Checks how a connector's list of auth methods comes down to one way of connecting, and how a
 * token endpoint's method comes down to one kind of client proof.
 */
import { expect, it } from "vitest"
import { getClientAuthentication, getConnectorAuthFlow } from "./authFlow.ts"
import type { AuthMethod } from "./Connector.ts"

const oauth: AuthMethod = { method_type: "oauth2" }
const bearer: AuthMethod = { method_type: "bearer" }
const none: AuthMethod = { method_type: "none" }
/**
 * Not a grant that a browser consent serves, so it counts only through its client proof, which is
 * a secret when no method is named.
 */
const withoutPerson: AuthMethod = { method_type: "oauth2", grant_type: "client_credentials" }
const header = (is_required: boolean) => [{ name: "X-Key", is_required }]

// In the first and third rows the losing method stands first, so rank decides, not place in the
// list. With "private_key_jwt" the required header changes nothing, since for "oauth2" the client
// proof alone is asked.
it.each<[string, readonly AuthMethod[], ReturnType<typeof getConnectorAuthFlow>]>([
  ["consent before a token", [bearer, oauth], "oauth"],
  ["an installed app", [{ method_type: "github_app" }], "oauth"],
  ["a token", [none, bearer], "credentials_setup"],
  ["a required header", [{ ...none, headers: header(true) }], "credentials_setup"],
  ["a header that may stay away", [{ ...none, headers: header(false) }], "no_auth"],
  ["OAuth between machines", [withoutPerson], "credentials_setup"],
  [
    "OAuth with a proof that we can't give",
    [{ ...withoutPerson, token_endpoint_auth_method: "private_key_jwt", headers: header(true) }],
    "unsupported"
  ],
  ["OAuth of a kind to come", [{ ...oauth, grant_type: "device_code" }], "unsupported"],
  ["nothing", [], "unsupported"]
])("%s", (_, methods, flow) => {
  expect(getConnectorAuthFlow(methods)).toBe(flow)
})

// "constructor" is a key that plain objects inherit; the lookup must not find it.
it.each([
  [{}, "client_secret"],
  [{ token_endpoint_auth_method: null }, "client_secret"],
  [{ token_endpoint_auth_method: "client_secret_post" }, "client_secret"],
  [{ token_endpoint_auth_method: "tls_client_auth" }, "certificate"],
  [{ token_endpoint_auth_method: "constructor" }, "unsupported"]
])("a client proves itself: %o by %s", (method, authentication) => {
  expect(getClientAuthentication(method)).toBe(authentication)
})
