/*
 * Drives the code service through its client, with the page as the way in. A session with an
 * attachment is created, copied, moved and archived, and after a restart each list has to show the
 * same state. Then the original is deleted, and the copy has to keep its file. Only the end looks
 * at the page itself, where the copy is deleted while it is open.
 */
import { mkdirSync, readFileSync } from "node:fs"
import { join } from "node:path"
import type { Page } from "playwright"
import { expect } from "vitest"
import type { Transfer } from "#shared/service/code/attachments.ts"
import { codeClient } from "./driver/CodeClient.ts"
import { journey } from "./driver/journey.ts"
import { makeRepository } from "./driver/makeRepository.ts"

/**
 * Sends the body from inside the page and gives back the status. The function runs in the browser
 * and sees nothing of this file, so address and options are handed over as arguments.
 */
const put = (page: Page, { url, method }: Transfer, body: string): Promise<number> =>
  page.evaluate(async ([address, options]) => (await fetch(address, options)).status, [
    url,
    { method, body }
  ] as const)

journey("have an agent work in a folder, and find all of it after a restart", async ({ app }) => {
  const folder = makeRepository(app)
  const shelf = join(folder, "..", "shelf")
  mkdirSync(shelf)
  await app.startSignedIn("--headless")
  let page = await app.window.page()
  let code = codeClient(page)

  const project = await code.projects.createLocal.mutate({ rootPath: folder, name: "Notes" })
  const other = await code.projects.createLocal.mutate({ rootPath: shelf, name: "Shelf" })
  const place = { projectId: project.id, hostKind: "local" }
  // The files are asked for before their session exists. The key "journey-1" is the same as in the
  // creation below, which ties the two together. The size of 4 bytes is that of the text "plan".
  const { uploads } = await code.attachments.requestUploads.mutate({
    target: { type: "new_session", sessionIdempotencyKey: "journey-1", ...place },
    messageIdempotencyKey: "journey-1",
    files: [{ fileName: "plan.png", mimeType: "image/png", sizeBytes: 4 }]
  })
  const [{ attachmentId, transfer }] = uploads as [(typeof uploads)[number]]
  expect(await put(page, transfer, "plan")).toBe(204)
  const { id } = await code.sessions.create.mutate({
    ...place,
    idempotencyKey: "journey-1",
    content: [
      { type: "text", text: "Which database?" },
      { type: "resource_id", subType: "attachment", id: attachmentId }
    ]
  })
  const waitsFor = async () => (await code.sessions.byId.query({ id })).waitKind
  // The agent has to stand at its question before the open asks are read, or there would be none
  // to answer.
  await expect.poll(waitsFor).toBe("question")
  const [ask] = (await code.pendingAsks.list.query({})).asks
  // Cancels the question instead of answering it, after which the session has to come to rest.
  await code.sessions.respondToCallback.mutate({
    sessionId: id,
    callbackId: ask!.callback.callbackId,
    result: { answers: [], canceled: true }
  })
  await expect.poll(waitsFor).toBe("idle")
  const copy = await code.sessions.fork.mutate({ sessionId: id, idempotencyKey: "copy" })
  await code.sessions.moveToProject.mutate({ id: copy.id, projectId: other.id })
  await code.sessions.setArchived.mutate({ id, projectId: project.id, archived: true })

  await app.end()
  await app.startSignedIn("--headless")
  // Page and client belong to the window that has ended, so both are taken anew.
  page = await app.window.page()
  code = codeClient(page)
  const list = async (projectId: string, includeArchived = false) =>
    (await code.sessions.list.query({ projectId, includeArchived })).items.map((each) => each.id)
  // Asked repeatedly, as the list may not be complete right after the start. The lists after it
  // are read once.
  await expect.poll(() => list(other.id)).toEqual([copy.id])
  expect(await list(project.id)).toEqual([])
  // The archived session is left out of the plain list and appears only when it is asked for.
  expect(await list(project.id, true)).toEqual([id])
  // From here on only the copy refers to the attachment.
  await code.sessions.delete.mutate({ id, projectId: project.id })
  expect(await list(project.id, true)).toEqual([])

  // A copy keeps the files of its messages.
  const { [attachmentId]: picture } = await code.sessions.resolveMessageResources.query({
    sessionId: copy.id,
    resources: [{ id: attachmentId, target: "attachment" }]
  })
  expect(picture).toMatchObject({ status: "available", display: { name: "plan.png", size: 4 } })
  expect(readFileSync(join(folder, "notes.md"), "utf8")).toBe("One\n")

  await page.setViewportSize({ width: 1280, height: 860 })
  await page.getByRole("tab", { name: "Code" }).click()
  await page.getByText("Which database?").first().click()
  await page.getByRole("article", { name: "Your message" }).waitFor()
  // Deleted through the client while the page shows it, so the page has to learn of it by itself.
  await code.sessions.delete.mutate({ id: copy.id, projectId: other.id })
  await page.getByText("This session is no longer there.").waitFor()
})
