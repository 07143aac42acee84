import { readFileSync } from "node:fs"
import { join } from "node:path"
import { expect } from "vitest"
import { codeClient } from "./driver/CodeClient.ts"
import { journey } from "./driver/journey.ts"
import { prepareCoding } from "./driver/prepareCoding.ts"

journey("have an agent work in a folder, over a restart", async ({ app }) => {
  const folder = prepareCoding(app)
  await app.startSignedIn("--headless")
  let code = codeClient(await app.window.page())

  const project = await code.projects.createLocal.mutate({ rootPath: folder, name: "Notes" })
  const { id } = await code.sessions.create.mutate({
    projectId: project.id,
    hostKind: "local",
    idempotencyKey: "journey-1",
    content: [{ type: "text", text: "What is in here?" }]
  })
  const isAtRest = async () => (await code.sessions.byId.query({ id })).waitKind
  await expect.poll(isAtRest, { timeout: 30_000 }).toBe("idle")
  const { items } = await code.sessions.list.query({ projectId: project.id })
  expect(items.map((session) => session.id)).toEqual([id])

  await app.end()
  await app.startSignedIn("--headless")
  code = codeClient(await app.window.page())
  await expect.poll(isAtRest, { timeout: 30_000 }).toBe("idle")
  const { messages } = await code.sessions.messages.query({ sessionId: id })
  expect(messages.at(-1)).toMatchObject({ role: "user" })
  expect(readFileSync(join(folder, "notes.md"), "utf8")).toBe("One\n")
  await code.sessions.delete.mutate({ id, projectId: project.id })
  expect((await code.sessions.list.query({ projectId: project.id })).items).toEqual([])
})
