/*
 * Tries out the sharing of plugins through the same calls that the plugins area offers, with two
 * people over one store in memory. Nora administers Tidewater and Idris is a plain member there,
 * so what one does can be checked through the eyes of the other. Each test opens a store of its
 * own.
 */
import { expect, it } from "vitest"
import { plugins } from "../areas/plugins.ts"
import { CloudData } from "../base/CloudData.ts"
import { Chats } from "../chats/Chats.ts"
import { Account } from "../people/Account.ts"
import { firstPeople, People } from "../people/People.ts"
import { firstMessagesOf } from "../replies/firstMessages.ts"
import { zipPlugin } from "./fixtures/zipPlugin.ts"

const tidewater = "0b7c7a52-3f0e-4c0d-9a3e-5d1f6c2e8a01"
const [nora, idris] = firstPeople

/** Two people at work in one place. Called again with the same data, the service has restarted. */
function openPlugins(data = CloudData.open(":memory:")) {
  const open = (personId: string) => {
    const account = new Account(personId, new People(data), data)
    // Throws unless the person has a role there, as both have.
    account.enterOrganization(tidewater)
    return plugins(account, new Chats(account, Date.now, firstMessagesOf))
  }
  return { ofNora: open(nora.id), ofIdris: open(idris.id), data }
}

const aFile = (): File => new File([zipPlugin()], "letters.zip")

it("gives a plugin to others as it is shared, and nothing else", async () => {
  const { ofNora, ofIdris, data } = openPlugins()
  const { id: pluginId } = await ofNora.upload(aFile())
  const isKnownToIdris = () => ofIdris.list().some(({ id }) => id === pluginId)
  expect(isKnownToIdris()).toBe(false)
  const component = { pluginId, kind: "skill", name: "mooring" } as const
  // To Idris it looks as if there were no such plugin.
  expect(() => ofIdris.component(component)).toThrow("There is none")

  // Idris is in the crew, so the share reaches him through the group and not by his own id.
  const toCrew = { subject: { groupId: "harbour-crew" }, relation: "viewer" } as const
  ofNora.changeShares({ pluginId, add: [toCrew], remove: [] })
  expect(isKnownToIdris()).toBe(true)
  expect(ofIdris.component(component).markdown).toContain("# Mooring")
  // He can read it now, but removing it and seeing its shares stay with the owner.
  expect(() => ofIdris.remove(pluginId)).toThrow("FORBIDDEN")
  expect(() => ofIdris.shares(pluginId)).toThrow("FORBIDDEN")
  // New accounts over the same data show that the share comes from the store and not from memory.
  expect(openPlugins(data).ofIdris.get(pluginId)).toEqual(ofNora.get(pluginId))

  ofNora.changeShares({ pluginId, add: [], remove: [toCrew] })
  expect(isKnownToIdris()).toBe(false)
  // Now the workspace as a whole is given the plugin, with no share for a person or a group.
  ofNora.setSharingScope({ pluginId, sharingScope: "workspace", workspaceRelation: "editor" })
  expect(ofNora.shares(pluginId)).toMatchObject([{ relation: "editor" }])
  expect(ofIdris.get(pluginId).sharing).toEqual({ scope: "workspace" })
  ofNora.remove(pluginId)
  expect(isKnownToIdris()).toBe(false)
})

it("lets those who administer nothing share for use only", async () => {
  // Idris is an admin at the night school, but here his role in Tidewater counts.
  const { ofIdris } = openPlugins()
  const { id: pluginId } = await ofIdris.upload(aFile())
  const share = { pluginId, sharingScope: "workspace" } as const
  expect(() => ofIdris.setSharingScope({ ...share, workspaceRelation: "editor" })).toThrow(
    "FORBIDDEN"
  )
  // Without a relation, it is shared for viewing.
  ofIdris.setSharingScope(share)
  expect(ofIdris.shares(pluginId)).toMatchObject([{ relation: "viewer" }])
})

it("keeps the plugin that has a name already", async () => {
  const { ofNora } = openPlugins()
  const first = await ofNora.upload(aFile())
  // The same archive has the same name, so the second upload fails and names the first.
  await expect(ofNora.upload(aFile())).rejects.toMatchObject({
    cause: { data: { reason: { problem: "name_taken", culprit: first.name } } }
  })
  expect(ofNora.list().filter(({ name }) => name === first.name)).toEqual([first])
})
