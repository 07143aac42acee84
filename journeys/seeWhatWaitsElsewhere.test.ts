/*
 * Works the window and the typed client side by side: the client makes a session that asks a
 * question while the Work tab is in front, and the names of the tabs then tell what waits behind
 * them. Archiving the session from its menu has to end its question as well, which the client
 * confirms before the tabs are looked at again.
 */
import { expect } from "vitest"
import { codeClient } from "./driver/CodeClient.ts"
import { journey } from "./driver/journey.ts"
import { makeRepository } from "./driver/makeRepository.ts"

journey(
  "see at the tabs what waits elsewhere, and put away an agent that asks",
  async ({ app }) => {
    const folder = makeRepository(app)
    await app.startSignedIn("--headless")
    const page = await app.window.page()
    await page.setViewportSize({ width: 1280, height: 860 })
    const code = codeClient(page)
    const { id: projectId } = await code.projects.createLocal.mutate({
      rootPath: folder,
      name: "Notes"
    })
    // A string matches part of a name, so tab("Work") finds the tab with or without "Something
    // new" behind it.
    const tab = (name: string) => page.getByRole("tab", { name })
    await tab("Work").click()
    const { id } = await code.sessions.create.mutate({
      projectId,
      hostKind: "local",
      idempotencyKey: "journey-1",
      content: [{ type: "text", text: "Which database?" }]
    })
    await tab("Code Something new").click()
    // Some chats have answers that nobody has read.
    await tab("Work Something new").waitFor()

    const row = page.getByRole("region", { name: "Notes" }).getByRole("link", { name: /database/ })
    await row.click({ button: "right" })
    await page.getByRole("menuitem", { name: "Archive" }).click()
    await page.getByRole("button", { name: "Stop and archive" }).click()
    await row.waitFor({ state: "detached" })
    const archived = async () => {
      const { isArchived, waitKind } = await code.sessions.byId.query({ id })
      return [isArchived, waitKind, (await code.pendingAsks.list.query({})).asks]
    }
    await expect.poll(archived).toEqual([true, "idle", []])
    await tab("Work").click()
    await tab("Code Something new").waitFor({ state: "detached" })
  }
)
