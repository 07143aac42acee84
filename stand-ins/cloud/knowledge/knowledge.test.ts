/*
 * Tests the knowledge handlers from two sides: through direct saves and restored versions, and
 * through the changes that answers in a chat make. Both work on the account that `open` starts, so
 * what a reply writes can be read back through the handlers. In the first test the order of steps
 * matters, because the ids that the saves give are what later calls expect.
 */
import { expect, it } from "vitest"
import type { KnowledgeBaseHandlers } from "#shared/service/knowledgeBase.ts"
import { knowledgeBase } from "../areas/knowledgeBase.ts"
import { aQuestion, Reader, startChats } from "../replies/fixtures/startChats.ts"

const path = "/knowledge/dairy/cold-room.md"

function open() {
  const { account, clock, replies } = startChats()
  const knowledge = knowledgeBase(account, clock.now)
  // Saves belong to one sitting unless a test names another.
  const save = (content: string, expectedCurrentVersionId: string, editSessionId = "morning") =>
    knowledge.save({ path, content, expectedCurrentVersionId, editSessionId }).versionId
  return { knowledge, replies, save }
}

const read = (knowledge: KnowledgeBaseHandlers, ...route: readonly string[]) => {
  // A route may lead to a node without a text. The error then thrown does not end an
  // `expect.poll`, which tries again until its time is up.
  const node = knowledge.readerNode(route)
  if (!("document" in node)) throw new Error("There is no text")
  return node.document
}

it("joins the saves of one sitting, and refuses one over a text that its writer has not seen", () => {
  const { knowledge, save } = open()
  const { versionId: first } = read(knowledge, "dairy", "cold-room.md")
  const count = knowledge.listVersions(path).length
  const second = save("# A\n", first)
  // Takes the place of `second`, so the list grows by one and not by two, and `second` is no
  // longer current.
  const third = save("# A\n\nB\n", second)
  expect(knowledge.listVersions(path)).toHaveLength(count + 1)
  // Fails for its outdated id. The same id passes further down, because there the text equals the
  // current one.
  expect(() => save("# C\n", second, "elsewhere")).toThrow("changed the document")
  // It was taken, and nobody heard of it.
  expect(save("# A\n\nB\n", second)).toBe(third)
  expect(() =>
    knowledge.applyVersion({ path, versionId: first, expectedCurrentVersionId: second })
  ).toThrow("changed the document")
  // The same call as before, now with the current id, brings back the text from before both saves.
  knowledge.applyVersion({ path, versionId: first, expectedCurrentVersionId: third })
  expect(read(knowledge, "dairy", "cold-room.md").content).toContain("# Cold room")
})

it("answers by a new document and two changed ones, and mends what is commented on", async () => {
  const { knowledge, replies } = open()
  const before = read(knowledge, "dairy", "cold-room.md").versionId
  const ask = (question: ReturnType<typeof aQuestion>) =>
    new Reader((signal) => replies.send(question, signal))
  ask(aQuestion("Write into my knowledge what the power failure taught us"))
  await expect
    .poll(() => read(knowledge, "dairy", "power-failures.md").content)
    .toContain("12 March")
  expect(read(knowledge, "dairy", "cold-room.md").versionId).not.toBe(before)
  expect(read(knowledge, "dairy").content).toContain("power-failures.md")

  // The text is empty, so the wish reaches the answer through the comment alone.
  const question = aQuestion("")
  const reviewComments = [
    {
      id: "1",
      type: "comment",
      instruction: "6 °C instead of 7 °C",
      source: { type: "url", url: "knowledge://dairy/cold-room.md" },
      anchor: {
        type: "text",
        selectedText: "Soft cheese stays below 7 °C.",
        textBefore: "",
        textAfter: ""
      }
    }
  ]
  ask({ ...question, message: { ...question.message, reviewComments } })
  await expect
    .poll(() => read(knowledge, "dairy", "cold-room.md").content)
    .toContain("Soft cheese stays below 6 °C.")
})
