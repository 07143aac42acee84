/*
 * Tests the connector procedures from the outside, with real HTTP servers started for each test
 * and data held in memory. A test calls start to get one person's procedures, walks through
 * adding, connecting and using a connector, and reads the result back with stateOf. Calling start
 * again over the same data plays a restart of the service or a second person, which shows what was
 * stored and who may see it. The servers judge tokens themselves, so a test can make a token
 * invalid midway.
 */
import { expect, it } from "vitest"
import type { CredentialValue } from "#shared/records/connectors/credentialFields.ts"
import { connectorProcedures } from "#shared/service/connectors.ts"
import { router } from "#shared/service/procedures.ts"
import { CloudData } from "../base/CloudData.ts"
import { Account } from "../people/Account.ts"
import { firstPeople, People } from "../people/People.ts"
import { connectors } from "./connectors.ts"
import { signInDoor } from "./fixtures/signInDoor.ts"
import { startServer } from "./fixtures/startServer.ts"
import { SignInPage } from "./SignInPage.ts"

/** One person's connectors, as a service has them that starts with this data. */
function start(data = CloudData.open(":memory:"), personId = firstPeople[0].id) {
  const account = new Account(personId, new People(data), data)
  const procedures = connectorProcedures(connectors(account, new SignInPage()))
  // A restart builds a new Account and a new SignInPage over the same data, so what still holds
  // afterwards was stored and not just remembered.
  return { account, area: router(procedures).createCaller({}), restart: () => start(data).area }
}

type Area = ReturnType<typeof start>["area"]

async function stateOf(area: Area, connectorId: string): Promise<string> {
  const { computedInfo } = await area.connectorDetail({ connectorId })
  // Asked first, so that a refused credential reads as "refused" whatever isConnected says.
  if (computedInfo.hasInvalidCredentials) return "refused"
  return computedInfo.isConnected ? "connected" : "new"
}

const token = (value: string): CredentialValue => ({ kind: "bearer_token", key: "token", value })

it("connects a server with a token that the server takes, and tells nobody the token", async () => {
  // The tokens that the server takes at the moment. Clearing the set later makes the stored token
  // invalid without touching the service.
  const keys = new Set(["Bearer pier-7"])
  await using server = await startServer(({ headers }) =>
    keys.has(headers.get("authorization") ?? "") ? undefined : new Response(null, { status: 401 })
  )
  const { account, area, restart } = start()
  // No token is sent here: the 401 alone tells that the server wants one.
  expect(await area.verify({ server: server.url })).toEqual({ authMethod: "HTTP" })
  const { id, name } = await area.createConnector({ server: server.url, title: "Harbour mail" })
  // Fresh data already has a connector called harbour_mail, so the slug made from the title gets a
  // number.
  expect(name).toBe("harbour_mail_2")
  const integrationId = id
  const save = (value: string) =>
    area.createCredentials({ integrationId, credentialFields: [token(value)] })
  // The two fail at different places with the same message: the server answers "quay-1" with a
  // 401, while "码头" can't stand in a header and fails before anything is sent.
  for (const wrong of ["quay-1", "码头"]) {
    await expect(save(wrong)).rejects.toThrow("credentials_rejected")
  }
  // The check comes before the credential is stored, so failed attempts leave no trace.
  expect(await stateOf(area, name)).toBe("new")
  await save("pier-7")

  const later = restart()
  expect(await stateOf(later, name)).toBe("connected")
  expect(await later.connectorTools({ integrationId })).toMatchObject([
    { name: "tide", annotations: { readOnlyHint: true } }
  ])
  const told = [await later.listForChat(), await later.userCredentials({ integrationId })]
  // Covers both what the procedures tell and what the person's own storage gives back.
  expect(JSON.stringify([told, account.own.all()])).not.toContain("pier-7")

  keys.clear()
  // The failed call itself marks the credential, which is why the next state is "refused" without
  // another check.
  await expect(later.connectorTools({ integrationId })).rejects.toThrow("credentials_rejected")
  expect(await stateOf(later, name)).toBe("refused")
  await later.disconnect({ integrationId, integrationName: name })
  expect(await stateOf(later, name)).toBe("new")
  await later.deleteConnector({ integrationId })
  // What remains is the connector that was there from the start.
  expect((await later.listForChat()).items).toHaveLength(1)
})

it("connects through a sign-in that it began itself, once", async () => {
  const { door, visit } = signInDoor()
  await using server = await startServer(door)
  const { area, restart } = start()
  const { id, name } = await area.createConnector({ server: server.url, title: "Tides" })
  const appUrl = "https://cloud.example/callback?scheme=wendle&return_to=%2Fconnections"
  const signIn = async () => {
    const { url, text } = await visitPage(
      (await area.startOAuth({ integrationId: id, appUrl })).authUrl
    )
    // In the page's HTML each & of the link is written as &amp;, so it is turned back before
    // comparing.
    return { url, link: /href="([^"]*)"/.exec(text)?.[1]?.replaceAll("&amp;", "&") }
  }
  const link = (outcome: string) =>
    `wendle://connections/oauth/callback?integration_id=${id}&${outcome}&return_to=%2Fconnections`

  // A refusal brings the browser back without a usable code, so nothing is kept and the connector
  // stays "new".
  visit.refuses = true
  expect((await signIn()).link).toBe(link("error=refused"))
  expect(await stateOf(area, name)).toBe("new")
  visit.refuses = false
  // Here url is where the redirects ended, with the state in its query. SignInPage forgets a state
  // at its first visit, so fetching it again gives a 404.
  const { url, link: back } = await signIn()
  expect(back).toBe(link("success=true"))
  // The same address says nothing more.
  expect((await fetch(url)).status).toBe(404)

  // An old token is renewed without the person, as often as it takes.
  const later = restart()
  // Clearing visit.valid makes the present access token useless. The second round shows that the
  // tokens from the first renewal can be renewed in their turn.
  for (const _ of [1, 2]) {
    visit.valid.clear()
    expect(await later.connectorTools({ integrationId: id })).toHaveLength(1)
  }
  visit.valid.clear()
  // With renewal refused too, only the person can help, and the credential counts as refused.
  visit.renews = false
  await expect(later.connectorTools({ integrationId: id })).rejects.toThrow("credentials_rejected")
  expect(await stateOf(later, name)).toBe("refused")
  await signIn()
  // The sign-in ran through the first service, not the restarted one, and replaces the refused
  // credential in the data they share.
  expect(await stateOf(area, name)).toBe("connected")
})

it("keeps what a person prefers", async () => {
  const { area, restart } = start()
  // Fresh data already holds a connector that can be called; the empty id only satisfies the type.
  const [{ id: connectorId } = { id: "" }] = await area.connectorIntegrations()
  const choose = (functionName: string, permission: "allow" | "ask") =>
    area.updateConnectorPreferences({ connectorId, tools: [{ functionName, permission }] })
  await choose("send", "allow")
  await choose("read", "ask")
  // Each of the three updates carries one part only, so the expected result shows that they are
  // merged and don't replace one another.
  await area.updateConnectorPreferences({ connectorId, isEnabled: false })
  const later = restart()
  expect(await later.connectorPreferences()).toEqual({
    [connectorId]: { isEnabled: false, toolPreferences: { send: "allow", read: "ask" } }
  })
  // A connector that is switched off is no longer offered as one to call.
  expect(await later.connectorIntegrations()).toEqual([])
})

it("lets colleagues find what is shared, and bring their own credentials", async () => {
  // Takes any token, since this test is about who sees what and not about which token is right.
  await using server = await startServer(({ headers }) =>
    headers.has("authorization") ? undefined : new Response(null, { status: 401 })
  )
  const data = CloudData.open(":memory:")
  // Two people over the same data, each with procedures of their own.
  const [nora, idris] = firstPeople.map((person) => start(data, person.id))
  const [tidewater] = nora!.account.organizations
  // Idris has to be in Nora's organization before anything that she shares can reach him.
  idris!.account.enterOrganization(tidewater!.id)
  const { id: integrationId, name } = await nora!.area.createConnector({
    server: server.url,
    title: "Tides"
  })
  const credentialFields = [token("pier-7")]
  await nora!.area.createCredentials({ integrationId, credentialFields })
  expect(await namesOf(idris!)).not.toContain(name)

  await nora!.area.shareConnector({ integrationId })
  // He finds the connector but not her credential, which she saved for herself alone.
  expect(await stateOf(idris!.area, name)).toBe("new")
  // Unsharing is left to the creator, and deleting a shared connector needs a right in the
  // organization that Idris lacks.
  await expect(idris!.area.unshareConnector({ integrationId })).rejects.toThrow("FORBIDDEN")
  await expect(idris!.area.deleteConnector({ integrationId })).rejects.toThrow("FORBIDDEN")
  await idris!.area.createCredentials({ integrationId, credentialFields })
  expect(await stateOf(idris!.area, name)).toBe("connected")
  await idris!.area.disconnect({ integrationId, integrationName: name })
  // Disconnecting removed his credential only; hers for the same connector still stands.
  expect(await stateOf(nora!.area, name)).toBe("connected")
  await nora!.area.unshareConnector({ integrationId })
  expect(await namesOf(idris!)).not.toContain(name)
})

it("lets colleagues use a credential that somebody shares, and shows it to nobody", async () => {
  await using server = await startServer(({ headers }) =>
    headers.get("authorization") === "Bearer pier-7"
      ? undefined
      : new Response(null, { status: 401 })
  )
  const data = CloudData.open(":memory:")
  const [nora, idris] = firstPeople.map((person) => start(data, person.id))
  idris!.account.enterOrganization(nora!.account.organizations[0]!.id)
  const { id: integrationId, name } = await nora!.area.createConnector({
    server: server.url,
    title: "Tides"
  })
  const shared = {
    integrationId,
    name: "harbour",
    title: "Harbour",
    credentialFields: [token("pier-7")],
    consumerType: "Workspace" as const
  }
  // Nobody else finds the connector yet.
  await expect(nora!.area.createCredential(shared)).rejects.toThrow("FORBIDDEN")
  // A credential can't reach further than its connector, so the connector is shared first.
  await nora!.area.shareConnector({ integrationId })
  await nora!.area.createCredential(shared)

  // Idris has saved nothing himself: the shared credential alone connects him.
  expect(await stateOf(idris!.area, name)).toBe("connected")
  expect(await idris!.area.connectorTools({ integrationId })).toHaveLength(1)
  const told = [
    await idris!.area.listForChat(),
    await idris!.area.userCredentials({ integrationId })
  ]
  // He learns the title and the scope, and that it isn't his.
  expect(told).toMatchObject([{}, [{ title: "Harbour", scope: "Workspace", is_own: false }]])
  expect(JSON.stringify([told, idris!.account.own.all()])).not.toContain("pier-7")
  const credentialName = "harbour"
  // Using a shared credential gives no right to delete it.
  await expect(idris!.area.deleteCredential({ integrationId, credentialName })).rejects.toThrow()
  await idris!.area.disconnect({ integrationId, integrationName: name })
  expect(await stateOf(nora!.area, name)).toBe("connected")

  // Making the connector private and sharing it again doesn't bring the shared credential back, so
  // Idris starts over.
  await nora!.area.unshareConnector({ integrationId })
  await nora!.area.shareConnector({ integrationId })
  expect(await stateOf(idris!.area, name)).toBe("new")
})

const namesOf = async ({ area }: { readonly area: Area }): Promise<string[]> =>
  (await area.connectorIntegrationsWithCredentialStatus()).map(({ name }) => name)

async function visitPage(address: string) {
  // After redirects, response.url is the last address and not the one asked for.
  const response = await fetch(address)
  return { url: response.url, text: await response.text() }
}

it("makes connectors of templates, with a server that really answers", async () => {
  const { account, area } = start()
  const template = {
    visibility: "PRIVATE" as const,
    title: "Time",
    description: "",
    parameters: {}
  }
  const clock = await area.addStoreIntegration({ ...template, integrationId: "clock" })
  // The name comes from the title, while template_ref keeps the id of the template.
  expect(clock).toMatchObject({ name: "time", template_ref: "clock" })
  await area.connectWithoutAuth({ integrationId: clock.id })
  expect(await stateOf(area, "time")).toBe("connected")
  expect(await area.connectorTools({ integrationId: clock.id })).toHaveLength(1)

  await using server = await startServer(({ headers }) =>
    headers.get("authorization") === "Bearer pier-7"
      ? undefined
      : new Response(null, { status: 401 })
  )
  const add = (token: string) =>
    area.addStoreIntegration({
      ...template,
      integrationId: "own-server",
      parameters: { port: new URL(server.url).port, path: "/mcp", token }
    })
  // The token is tried before the connector is added, so this failure adds nothing.
  await expect(add("quay-1")).rejects.toThrow("credentials_rejected")
  expect(await stateOf(area, (await add("pier-7")).name)).toBe("connected")
  expect(JSON.stringify([await area.listForChat(), account.own.all()])).not.toContain("pier-7")

  // One id is simply unknown. The other is a property that plain objects inherit, so a lookup that
  // doesn't ask for own keys would find something.
  for (const integrationId of ["weather", "constructor"]) {
    await expect(area.addStoreIntegration({ ...template, integrationId })).rejects.toThrow()
  }
  // The connector from the start, the clock and the one with "pier-7" make 3; the three failed
  // attempts count for nothing.
  expect(await area.listForChat()).toMatchObject({ items: { length: 3 } })
})
