/*
 * Tests how people and bots are offered, found and resolved when a post mentions them. One example
 * project, seen by its member "nora", serves all the tests. Its list of mentionables is built once
 * and then searched, while the later tests put texts together from real mention tokens and ask who
 * has to act on them and who can't read them yet.
 */
import { describe, expect, it } from "vitest"
import { toProject } from "../client/Project.ts"
import { aProject } from "../examples/exampleProjects.ts"
import { personOf } from "../room/actors.ts"
import { resolveActor } from "../room/resolveActor.ts"
import { HERE_TOKEN, mentionToken } from "../room/roomText.ts"
import { matchMentionables, mentionablesOf, outsideMentionables } from "./mentionables.ts"
import { outsidersOf } from "./outsiders.ts"
import { recipientsOf } from "./recipientsOf.ts"

const view = aProject()
const scout = [{ botId: "scout", name: "Scout" }]
/**
 * Adds a second owner of a bot called "Scout", with the same id as the first, so that labels have
 * to be told apart. Nora gets no bots.
 */
const project = toProject({
  ...view,
  members: [...view.members, { ...view.members[1]!, id: "jona", name: "Jóna Berg" }].map((member) =>
    Object.assign({}, member, { kivets: member.id === "nora" ? [] : scout })
  )
})
const labels = { lead: "Lead", here: "Everybody" }
const all = mentionablesOf(project, "nora", labels, [])
const labelsOf = (items: readonly { readonly label: string }[]) => items.map(({ label }) => label)

describe("whom a post can call", () => {
  it("are all but the viewer, and bots of one name are told apart", () => {
    expect(labelsOf(all)).toEqual([
      "Lead",
      "Idris",
      "Jóna",
      "Scout (Idris)",
      "Scout (Jóna)",
      "here"
    ])
  })

  // "jona" has no accent and still finds Jóna, and her bot through its owner. "berg" finds just
  // her, since the bot's alias is the short name. "all" is an alias of "here".
  it.each([
    ["jona", ["Jóna", "Scout (Jóna)"]],
    ["berg", ["Jóna"]],
    ["all", ["here"]],
    ["nobody", []]
  ])("are found by %j", (query, found) => {
    expect(labelsOf(matchMentionables(all, query))).toEqual(found)
  })

  it("are also people from outside, once somebody looks for them", () => {
    const people = [
      personOf("idris", "Idris Okafor"),
      personOf("idris2", "Idris Berg"),
      personOf("ada", "Ada Ek")
    ]
    expect(outsideMentionables(people, all, " ")).toEqual([])
    // Idris Okafor is dropped because his token is in the list already. Idris Berg shares the
    // short name and so appears in full.
    expect(labelsOf(outsideMentionables(people, all, "a"))).toEqual(["Idris Berg", "Ada"])
  })
})

const bot = mentionToken({ kind: "kivet", ownerId: "idris", id: "scout" })
const stranger = mentionToken({ kind: "person", id: "ada" })
const member = mentionToken({ kind: "person", id: "idris" })
const copy = { leadName: "Lead", someone: "Somebody" }
/**
 * Flattens the result for comparing: names for "some", the kind for "everyone", and null where
 * nobody is going to act.
 */
const recipients = (text: string) => {
  const found = recipientsOf(text, { kind: "lead" }, (ref) => resolveActor(ref, project, copy))
  return found?.kind === "some" ? found.actors.map(({ name }) => name) : (found?.kind ?? null)
}

it("tells who is going to do something about a post", () => {
  expect(recipients(`${bot} ${HERE_TOKEN}`)).toBe("everyone")
  // The person adds nobody, the bot named twice counts once, and the lead comes last as the
  // default.
  expect(recipients(`${member} ${bot} ${bot}`)).toEqual(["Scout", "Lead"])
  // The resolver throws to prove that it isn't called when no bot is involved.
  const toPerson = recipientsOf(member, { kind: "person", id: "idris" }, () => {
    throw new Error("People decide for themselves")
  })
  expect(toPerson).toBeNull()
})

it("finds those who can't read a post yet", () => {
  // The stranger is named twice but listed once; a member and a bot are no outsiders.
  expect(outsidersOf(`${stranger} ${member} ${stranger} ${bot}`, project)).toEqual(["ada"])
})
