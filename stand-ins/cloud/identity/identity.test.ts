/*
 * Tests the identity service from outside, through the Ory client, against one cloud that all the
 * tests share. They sign in and out, register and verify an address, and let a flow expire.
 * Passwords and codes are not written here but read from the messages of the flows, so the tests
 * follow the path a person would take. Refusals reach them as rejected promises, which a helper
 * turns into status and body.
 */
import {
  Configuration,
  FrontendApi,
  type ContinueWithVerificationUi,
  type LoginFlow,
  type ResponseError
} from "@ory/client-fetch"
import { afterAll, beforeAll, expect, it } from "vitest"
import { fetchWithCookies } from "../../../desktop-shell/session/fetchWithCookies.ts"
import { PrivateHosts } from "../../../desktop-shell/session/PrivateHosts.ts"
import { CloudService } from "../../../journeys/driver/CloudService.ts"
import { findServiceHost } from "../../../main/service/account/index.ts"

/**
 * Holds no cookies and forgets those it is given, so a session can only be carried by its token.
 */
const noCookies = { get: async () => [], set: async () => {}, remove: async () => {} }

let cloud: CloudService
let identity: FrontendApi
beforeAll(async () => {
  cloud = await CloudService.start()
  const hosts = new PrivateHosts(findServiceHost(cloud.environment))
  identity = new FrontendApi(
    new Configuration({
      basePath: "https://oska-cloud.localhost/api/identity",
      fetchApi: (url, init = {}) => fetchWithCookies(noCookies, hosts, url as string, init)
    })
  )
})
afterAll(() => cloud.remove())

/** The service tells what belongs into a field, in quotation marks or as the first number. */
const toldIn = ({ ui }: Pick<LoginFlow, "ui">): string =>
  /“(.+)”|code is (\w+)/
    .exec(ui.messages?.[0]?.text ?? "")
    ?.slice(1)
    .find(Boolean) ?? ""
/**
 * Expects a rejection and fails if the call succeeds. Both handlers belong to the same then, so
 * the second does not catch the error that the first one raises. The body is typed as a login
 * flow, which holds for the 400 of a login form but not for every refusal.
 */
const refusalOf = async (answer: Promise<unknown>) => {
  const { response } = await answer.then(
    () => Promise.reject(new Error("It was not refused")),
    (error: ResponseError) => error
  )
  return { status: response.status, body: (await response.json()) as LoginFlow }
}

it("signs in with what its own flow tells", async () => {
  const flow = await identity.createNativeLoginFlow()
  // Naming the address is answered with 400 although nothing went wrong. The body is the next
  // form, and its hint holds the password for the following step.
  const { status, body } = await refusalOf(
    identity.updateLoginFlow({
      flow: flow.id,
      updateLoginFlowBody: { method: "identifier_first", identifier: "nora@tidewater.example" }
    })
  )
  expect(status).toBe(400)
  // The hint tells the first person's password whatever address was given, so this address has to
  // be the first person's.
  const { session_token: token = "" } = await identity.updateLoginFlow({
    flow: flow.id,
    updateLoginFlowBody: {
      method: "password",
      identifier: "nora@tidewater.example",
      password: toldIn(body)
    }
  })
  const session = await identity.toSession({ xSessionToken: token })
  expect(session.identity?.traits).toMatchObject({ email: "nora@tidewater.example" })
  await identity.performNativeLogout({ performNativeLogoutBody: { session_token: token } })
  // After the logout the very token that worked a moment ago must be refused.
  expect((await refusalOf(identity.toSession({ xSessionToken: token }))).status).toBe(401)
})

it("asks a newcomer for the code that it sent", async () => {
  const { id } = await identity.createNativeRegistrationFlow()
  const email = "ada@new.example"
  const { continue_with: next } = await identity.updateRegistrationFlow({
    flow: id,
    updateRegistrationFlowBody: {
      method: "password",
      password: "a long password",
      traits: { email, name: { first: "Ada", last: "New" } }
    }
  })
  const { flow } = next![0] as ContinueWithVerificationUi
  expect(flow.verifiable_address).toBe(email)
  // The item from registration names the flow but not its code, so the flow is fetched to read it
  // from the message, as in “Your code is 123456.”
  const verification = await identity.getVerificationFlow({ id: flow.id })
  const { state } = await identity.updateVerificationFlow({
    flow: flow.id,
    updateVerificationFlowBody: { method: "code", code: toldIn(verification) }
  })
  expect(state).toBe("passed_challenge")
})

it("names another flow when one has expired", async () => {
  const { id } = await identity.createNativeLoginFlow()
  // Comes after the flow was made, so that the update below meets one that has run out.
  await cloud.expire("flows")
  const { status, body } = await refusalOf(
    identity.updateLoginFlow({
      flow: id,
      updateLoginFlowBody: { method: "identifier_first", identifier: "a@b.example" }
    })
  )
  expect(status).toBe(410)
  // The body of a 410 is no login flow, hence the cast by way of unknown. The id it names must
  // already belong to a flow that can be read, so a client can go on there without opening one
  // itself.
  const { use_flow_id: next } = body as unknown as { readonly use_flow_id: string }
  expect((await identity.getLoginFlow({ id: next })).id).toBe(next)
})
