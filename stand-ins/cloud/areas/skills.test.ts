/*
 * Checks who may see, change and share a skill, and when an answer follows one. The sharing tests
 * let two people act in turn on one store, so that what one changes shows in what the other gets.
 * The last test sends questions through a whole chat and reads the answer.
 */
import { expect, it } from "vitest"
import { DREVO_SKILL_ENABLE_STATE } from "#shared/records/skills/enableState.ts"
import type { SkillsHandlers } from "#shared/service/skills.ts"
import { CloudData } from "../base/CloudData.ts"
import { Account } from "../people/Account.ts"
import { firstPeople, People } from "../people/People.ts"
import { aQuestion, Reader, startChats } from "../replies/fixtures/startChats.ts"
import { skills } from "./skills.ts"

const [nora, idris] = firstPeople

/** Two people of one workspace; `ask` answers one of them as after a restart. */
function startWorkspace() {
  const data = CloudData.open(":memory:")
  const { chats } = startChats(data)
  const people = new People(data)
  for (const { id } of firstPeople) {
    // Both enter the first organization of Nora, since sharing needs them in the same place.
    new Account(id, people, data).enterOrganization(Object.keys(nora.roles)[0]!)
  }
  return {
    // Each call makes a new account, so only what was written to `data` carries over from one
    // request to the next.
    ask: ({ id }: typeof nora): SkillsHandlers => skills(new Account(id, people, data), chats)
  }
}

const tides = { title: "Tides", description: "", body: "Look up the tide.", assets: { "a.md": "" } }
const forIdris = { subject: { userId: idris.id }, relation: "viewer" } as const
const editing = { ...forIdris, relation: "editor" } as const

it("gives others what they were given, and no more", () => {
  const { ask } = startWorkspace()
  const { skillId } = ask(nora).create(tides)
  // Sent three times with the same expected version. Idris is refused as a viewer, then as an
  // editor makes version 2 of it; when Nora sends it, 1 is no longer current.
  const change = { ...tides, skillId, expectedVersion: 1 }
  expect(() => ask(idris).get(skillId)).toThrow("There is none.")
  expect(() => ask(idris).setEnabled({ skillId, isEnabled: true })).toThrow("There is none.")

  ask(nora).changeShares({ skillId, add: [forIdris], remove: [] })
  expect(ask(idris).get(skillId)).toMatchObject({ ...tides, isOwner: false, isEnabled: false })
  expect(() => ask(idris).update(change)).toThrow("FORBIDDEN")

  // Moves Idris from viewer to editor in one request; the shares afterwards hold the new relation
  // alone.
  ask(nora).changeShares({ skillId, add: [editing], remove: [forIdris] })
  expect(ask(nora).shares(skillId)).toEqual([editing])
  expect(ask(idris).update(change).version).toBe(2)
  // Nora has not seen that change.
  expect(() => ask(nora).update(change)).toThrow("CONFLICT")
  // Editing does not include deleting, nor seeing with whom a skill is shared.
  expect(() => ask(idris).delete(skillId)).toThrow("FORBIDDEN")
  expect(() => ask(idris).shares(skillId)).toThrow("FORBIDDEN")

  ask(nora).delete(skillId)
  expect(() => ask(idris).get(skillId)).toThrow("There is none.")
})

it("shares with a group, and with the workspace until that ends", () => {
  const { ask } = startWorkspace()
  const { skillId } = ask(nora).create(tides)
  const subject = { groupId: "harbour-crew" }
  ask(nora).changeShares({ skillId, add: [{ subject, relation: "editor" }], remove: [] })
  // Idris was not named himself: he may edit because he belongs to the group.
  expect(ask(idris).get(skillId).canEdit).toBe(true)
  ask(nora).changeShares({ skillId, add: [], remove: [{ subject, relation: "editor" }] })

  const workspace = { skillId, sharingScope: "workspace", workspaceRelation: "viewer" } as const
  ask(nora).setSharingScope(workspace)
  expect(ask(idris).get(skillId)).toMatchObject({ canEdit: false, metadata: workspaceScope })
  expect(() => ask(idris).setEnablePolicy({ skillId, enableState: ForcedOn })).toThrow("FORBIDDEN")
  // What Idris was refused, Nora may do. It turns the skill on for him without his doing, and he
  // can't turn it off.
  ask(nora).setEnablePolicy({ skillId, enableState: ForcedOn })
  expect(ask(idris).get(skillId).isEnabled).toBe(true)
  expect(() => ask(idris).setEnabled({ skillId, isEnabled: false })).toThrow("FORBIDDEN")

  // Ends the only way by which Idris still reached the skill, as the group was removed before.
  ask(nora).setSharingScope({ skillId, sharingScope: "private", workspaceRelation: null })
  expect(() => ask(idris).get(skillId)).toThrow("There is none.")
})

/**
 * Declared below the tests that use it, which works because their bodies run after the whole
 * module has loaded.
 */
const { ForcedOn } = DREVO_SKILL_ENABLE_STATE
const workspaceScope = { sharingScope: "workspace" }

// A slash or the title in quotes names a skill; the mere word “tides” does not. The last case
// names it properly, but the skill is turned off.
it.each([
  { asks: "/tides When can I sail?", answers: true },
  { asks: "What does my skill “Tides” say?", answers: true },
  { asks: "When are the tides?", answers: false },
  { asks: "/tides When can I sail?", isOff: true, answers: false }
])("follows a skill that the question “$asks” names: $answers", async (given) => {
  const { account, chats, clock, replies } = startChats()
  const area = skills(account, chats)
  const body = "Begin with “Ahoy!”, then look up the tide."
  const { skillId } = area.create({ ...tides, body })
  if (given.isOff) area.setEnabled({ skillId, isEnabled: false })
  const reader = new Reader((signal) => replies.send(aQuestion(given.asks), signal))
  await clock.pass(60_000)
  const { text } = reader
  // Both signs have to agree: the answer opens as the body demands, and quotes the body. Neither
  // may appear when the skill is not followed.
  expect([text.startsWith("Ahoy!"), text.includes(`> ${body}`)]).toEqual([
    given.answers,
    given.answers
  ])
})
