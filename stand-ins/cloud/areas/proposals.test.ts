/*
 * Checks that saving proposals of an answer twice has the same effect as saving them once. One
 * answer proposes a new skill, a change to a skill and a plugin; each is saved twice through the
 * areas for skills and plugins.
 */
import { expect, it } from "vitest"
import { getPendingTaskCallbackChunks } from "#shared/records/task-callbacks/index.ts"
import { aQuestion, Reader, startChats } from "../replies/fixtures/startChats.ts"
import { plugins } from "./plugins.ts"
import { skills } from "./skills.ts"

it("saves what an answer proposes once, however often it is asked to", async () => {
  const { account, chats, clock, replies } = startChats()
  const question = aQuestion("Clean up my skills")
  const asked = new Reader((signal) => replies.send(question, signal))
  // The clock is a test's own, so a minute passes at once. By then the answer has stopped to wait
  // for a callback.
  await clock.pass(60_000)
  const { chatId, answer } = asked
  const place = { chatId, messageId: answer.id, messageVersion: answer.version }
  const [pending] = getPendingTaskCallbackChunks(answer.contentChunks ?? [])
  const result = { enabledSkillIds: [], deniedSkillIds: [] }
  // Answers the pending callback without enabling or denying a skill, so that the answer can go
  // on.
  const callbackResults = [{ ...pending!, result }]
  const rest = new Reader((signal) => replies.resume({ ...place, callbackResults }, signal))
  const area = skills(account, chats)
  const request = { ...place, chunkId: "complaints", proposalId: "new" }
  // What is still being written can't be saved yet.
  expect(() => area.saveProposal(request)).toThrow("CONFLICT")
  await clock.pass(60_000)
  rest.leave()

  const before = area.list().length
  const saved = area.saveProposal(request)
  expect(area.saveProposal(request)).toEqual(saved)
  // Two saves, but only one more skill than before.
  expect(area.list()).toHaveLength(before + 1)
  const change = { ...place, chunkId: "minutes", proposalId: "with-names" }
  expect(area.saveProposal(change)).toMatchObject({ title: "Minutes", version: 4 })
  // Still version 4: a second change would have made it 5.
  expect(area.saveProposal(change)).toMatchObject({ version: 4 })

  const library = plugins(account, chats)
  const plugin = { ...place, chunkId: "plugin", proposalId: "letters" }
  expect(library.saveProposal(plugin).id).toBe(library.saveProposal(plugin).id)
  const states = chats
    .open(chatId)
    .message(answer)
    .contentChunks?.flatMap((chunk) => chunk["state" as never] ?? [])
  // One state for each of the three proposals; chunks without a state add nothing to the list.
  expect(states).toEqual(["validated", "validated", "validated"])
})
