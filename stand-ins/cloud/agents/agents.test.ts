/*
 * Checks agents through their router, over data in memory. The first test follows one agent while
 * its owner gives and takes rights, and looks at it with a second person's eyes after each step,
 * so the steps build on each other. The second lets an agent answer in a chat, once straight
 * through and once with a stop for a confirmation, and moves the time by hand.
 */
import { expect, it } from "vitest"
import { getPendingTaskCallbackChunks } from "#shared/records/task-callbacks/index.ts"
import { agentRouter, type GrantedAgentRole } from "#shared/service/agent.ts"
import { agent } from "../areas/agent.ts"
import { CloudData } from "../base/CloudData.ts"
import { Account } from "../people/Account.ts"
import { organizations } from "../people/organizations.ts"
import { firstPeople, People } from "../people/People.ts"
import { aQuestion, Reader, startChats } from "../replies/fixtures/startChats.ts"

const [nora, idris] = firstPeople

/** What the service answers somebody, in the organization where both work. */
function startFor(personId: string, data: CloudData) {
  // Callers share nothing but `data`, so what one person writes reaches the other only through it.
  const account = new Account(personId, new People(data), data)
  // Agents are stored by organization, so both people have to enter the same one to meet the same
  // agents.
  account.enterOrganization(organizations[0]!.id)
  return agentRouter(agent(account, Date.now)).createCaller({})
}

it("gives others what an agent's owner gives them, and nothing else", async () => {
  const data = CloudData.open(":memory:")
  const { id } = await startFor(nora.id, data).create({ templateId: "planner" })
  const share = (role: GrantedAgentRole | null, principalId: string = idris.id) => {
    // Any id other than that of Idris counts as a group's.
    const principalType = principalId === idris.id ? ("user" as const) : ("group" as const)
    const sharingUpdates = [{ principalType, principalId, role }]
    return startFor(nora.id, data).update({ id, sharingUpdates })
  }
  const forIdris = startFor(idris.id, data)
  const request = { id, includeMemberAccess: true }
  const isListed = async () => (await forIdris.list()).some((agent) => agent.id === id)
  const rename = (name: string) => forIdris.update({ id, name })
  expect(await isListed()).toBe(false)
  // Without a role the agent is left out before the search, so it seems not to exist instead of
  // being forbidden.
  await expect(forIdris.get(request)).rejects.toThrow("There is none")

  await share("viewer")
  expect(await isListed()).toBe(true)
  expect(await forIdris.get(request)).toMatchObject({ name: "Planner", role: "viewer" })
  // A viewer doesn't learn who else has access, even when asking for it.
  expect(await forIdris.get(request)).not.toHaveProperty("memberAccess")
  await expect(rename("Mine")).rejects.toThrow("FORBIDDEN")

  // Idris now has two grants, viewer by himself and editor through the group. The higher one
  // counts.
  await share("editor", "harbour-crew")
  expect(await rename("Harbour planner")).toMatchObject({ role: "editor" })
  // The grants are listed as they were given, not added up: Idris still stands as a viewer here,
  // though he may edit.
  expect((await forIdris.get(request)).memberAccess).toEqual({
    collaborators: { owner: [{ id: nora.id }], editor: [], viewer: [{ id: idris.id }] },
    groupCollaborators: { owner: [], editor: [{ id: "harbour-crew" }], viewer: [] }
  })
  await expect(forIdris.delete({ agentId: id })).rejects.toThrow("FORBIDDEN")
  // Nobody takes it from its owner.
  const sharingUpdates = [{ principalType: "user" as const, principalId: nora.id, role: null }]
  // The update succeeds, but `share` skips the owner's id. Ownership comes from `ownerId` and not
  // from a grant, so there is nothing to take away.
  await forIdris.update({ id, sharingUpdates })
  expect(await startFor(nora.id, data).get(request)).toMatchObject({ role: "owner" })

  await share(null, "harbour-crew")
  // His own grant has to go as well, since it alone would keep him a viewer.
  await share(null)
  expect(await isListed()).toBe(false)
  await startFor(nora.id, data).update({ id, orgSharing: "viewer" })
  expect(await isListed()).toBe(true)
})

it("answers as the agent says, also after it was asked something", async () => {
  const { account, clock, replies } = startChats()
  const agents = agentRouter(agent(account, clock.now)).createCaller({})
  const { id } = await agents.create({})
  const text = "Begin every answer with “Ahoy!” and never end with a question."
  await agents.update({
    id,
    name: "Skipper",
    richSystemPrompt: [{ type: "text", text }],
    tone: { type: "preset", preset: "concise" }
  })
  const ask = async (text: string, agentId = id) => {
    const reader = new Reader((signal) => replies.send(aQuestion(text, { agentId }), signal))
    // The answer comes in as this clock moves, so the reader has to be there before the minute
    // passes.
    await clock.pass(60_000)
    return reader
  }
  const { text: answer } = await ask("How long does an open soft cheese keep?")
  expect(answer).toMatch(/^Ahoy!\n\nA week, at 4 °C\./)
  expect(answer).toContain(`**Skipper** keeps to this:\n\n> ${text}`)

  const asked = await ask("Send the reminders")
  // The answer has stopped for a confirmation, and the closing words have to wait for its real
  // end.
  expect(asked.text).not.toContain("keeps to this")
  const callbackResults = getPendingTaskCallbackChunks(asked.answer.contentChunks ?? []).map(
    ({ callbackId, callbackName }) => ({
      callbackId,
      callbackName,
      result: { confirmation: "allow" }
    })
  )
  const { id: messageId, version: messageVersion } = asked.answer
  const resume = { chatId: asked.chatId, messageId, messageVersion, callbackResults }
  const rest = new Reader((signal) => replies.resume(resume, signal))
  await clock.pass(60_000)
  expect(rest.text).toContain("keeps to this")

  const { signal } = new AbortController()
  // `send` throws at once instead of giving a rejected promise, hence the function around it and
  // no `await`.
  expect(() => replies.send(aQuestion("Hello", { agentId: "gone" }), signal)).toThrow(
    "There is none"
  )
})
