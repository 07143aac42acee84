import type { CredentialValue } from "#shared/connectors/credentialFields.ts"
import { connectorProcedures } from "#shared/service/connectors.ts"
import { router } from "#shared/service/procedures.ts"
import { expect, it } from "vitest"
import { CloudData } from "../CloudData.ts"
import { Account } from "../people/Account.ts"
import { firstPeople, People } from "../people/People.ts"
import { connectors } from "./connectors.ts"
import { signInDoor } from "./fixtures/signInDoor.ts"
import { startServer } from "./fixtures/startServer.ts"
import { SignInPage } from "./SignInPage.ts"

/** One person's connectors, as a service has them that starts with this data. */
function start(data = CloudData.open(":memory:")) {
  const account = new Account(firstPeople[0].id, new People(data), data)
  const procedures = connectorProcedures(connectors(account, new SignInPage()))
  return { account, area: router(procedures).createCaller({}), restart: () => start(data).area }
}

type Area = ReturnType<typeof start>["area"]

async function stateOf(area: Area, connectorId: string): Promise<string> {
  const { computedInfo } = await area.connectorDetail({ connectorId })
  if (computedInfo.hasInvalidCredentials) return "refused"
  return computedInfo.isConnected ? "connected" : "new"
}

const token = (value: string): CredentialValue => ({ kind: "bearer_token", key: "token", value })

it("connects a server with a token that the server takes, and tells nobody the token", async () => {
  const keys = new Set(["Bearer pier-7"])
  await using server = await startServer(({ headers }) =>
    keys.has(headers.get("authorization") ?? "") ? undefined : new Response(null, { status: 401 })
  )
  const { account, area, restart } = start()
  expect(await area.verify({ server: server.url })).toEqual({ authMethod: "HTTP" })
  const { id, name } = await area.createConnector({ server: server.url, title: "Harbour mail" })
  expect(name).toBe("harbour_mail_2")
  const integrationId = id
  const save = (value: string) =>
    area.createCredentials({ integrationId, credentialFields: [token(value)] })
  for (const wrong of ["quay-1", "码头"]) {
    await expect(save(wrong)).rejects.toThrow("credentials_rejected")
  }
  expect(await stateOf(area, name)).toBe("new")
  await save("pier-7")

  const later = restart()
  expect(await stateOf(later, name)).toBe("connected")
  expect(await later.connectorTools({ integrationId })).toMatchObject([
    { name: "tide", annotations: { readOnlyHint: true } }
  ])
  const told = [await later.listForChat(), await later.userCredentials({ integrationId })]
  expect(JSON.stringify([told, account.own.all()])).not.toContain("pier-7")

  keys.clear()
  await expect(later.connectorTools({ integrationId })).rejects.toThrow("credentials_rejected")
  expect(await stateOf(later, name)).toBe("refused")
  await later.disconnect({ integrationId, integrationName: name })
  expect(await stateOf(later, name)).toBe("new")
  await later.deleteConnector({ integrationId })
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
    return { url, link: /href="([^"]*)"/.exec(text)?.[1]?.replaceAll("&amp;", "&") }
  }
  const link = (outcome: string) =>
    `wendle://connections/oauth/callback?integration_id=${id}&${outcome}&return_to=%2Fconnections`

  visit.refuses = true
  expect((await signIn()).link).toBe(link("error=refused"))
  expect(await stateOf(area, name)).toBe("new")
  visit.refuses = false
  const { url, link: back } = await signIn()
  expect(back).toBe(link("success=true"))
  // The same address says nothing more.
  expect((await fetch(url)).status).toBe(404)

  // An old token is renewed without the person, as often as it takes.
  const later = restart()
  for (const _ of [1, 2]) {
    visit.valid.clear()
    expect(await later.connectorTools({ integrationId: id })).toHaveLength(1)
  }
  visit.valid.clear()
  visit.renews = false
  await expect(later.connectorTools({ integrationId: id })).rejects.toThrow("credentials_rejected")
  expect(await stateOf(later, name)).toBe("refused")
  await signIn()
  expect(await stateOf(area, name)).toBe("connected")
})

it("keeps what a person prefers", async () => {
  const { area, restart } = start()
  const [{ id: connectorId } = { id: "" }] = await area.connectorIntegrations()
  const choose = (functionName: string, permission: "allow" | "ask") =>
    area.updateConnectorPreferences({ connectorId, tools: [{ functionName, permission }] })
  await choose("send", "allow")
  await choose("read", "ask")
  await area.updateConnectorPreferences({ connectorId, isEnabled: false })
  const later = restart()
  expect(await later.connectorPreferences()).toEqual({
    [connectorId]: { isEnabled: false, toolPreferences: { send: "allow", read: "ask" } }
  })
  expect(await later.connectorIntegrations()).toEqual([])
})

async function visitPage(address: string) {
  const response = await fetch(address)
  return { url: response.url, text: await response.text() }
}
