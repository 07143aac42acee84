/*
 * Quits the app while an agent is at work, starts it again and expects the session to go on by
 * itself. With the window hidden, the end of the work must bring one notice, and a click on it the
 * window at that session. The agent's test waits for a file, so the journey itself decides when
 * the work can end.
 */
import { writeFileSync } from "node:fs"
import { join } from "node:path"
import { describe, expect } from "vitest"
import { clickToClose } from "./driver/clickToClose.ts"
import { codeClient } from "./driver/CodeClient.ts"
import { findDialog } from "./driver/findDialog.ts"
import { journey } from "./driver/journey.ts"
import { makeRepository } from "./driver/makeRepository.ts"
import { openTrayDesktop } from "./driver/openTrayDesktop.ts"
import { TrayDesktop } from "./driver/TrayDesktop.ts"

const task = "Fix the failing test"
/** Nothing fails, once whoever watches has made a file. */
const slowTest = { scripts: { test: "until [ -e done.md ]; do sleep 0.1; done" } }

describe.skipIf(!TrayDesktop.isAvailable)("on a desktop with notifications", () => {
  journey(
    "quit while an agent works, and hear of its end after the next start",
    async ({ app }) => {
      const folder = makeRepository(app)
      writeFileSync(join(folder, "package.json"), JSON.stringify(slowTest))
      const desktop = await openTrayDesktop(app)
      await app.startSignedIn()
      // Both are replaced after the restart, as the old page is gone with the app. The session's
      // id stays valid.
      let page = await app.window.page()
      let code = codeClient(page)
      const project = await code.projects.createLocal.mutate({ rootPath: folder, name: "Notes" })
      const { id } = await code.sessions.create.mutate({
        projectId: project.id,
        hostKind: "local",
        idempotencyKey: "wait",
        content: [{ type: "text", text: task }],
        config: { approvalPolicy: "full" }
      })

      // The question names the task as it is called by then.
      const readTitle = async () => (await code.sessions.byId.query({ id })).title
      await expect.poll(readTitle).toBe(task)
      await desktop.panel.choose("Quit")
      const question = await findDialog(page)
      await question.getByText(task).waitFor()
      // This press ends the app, so the page may close under the click.
      await clickToClose(question.getByText("Quit, go on later"))
      expect((await app.hasEnded()).exitCode).toBe(0)

      await app.startSignedIn()
      page = await app.window.page()
      code = codeClient(page)
      const status = async () => (await code.sessions.byId.query({ id })).status
      await expect.poll(status).toBe("active")
      // Closing hides the window only where an icon brings it back.
      await desktop.panel.labels()
      await page.evaluate("desktopAPI.closeWindow()")
      await app.stopWatching()
      await expect.poll(() => desktop.showsOska()).toBe(false)
      // Ends the loop of the slow test. It comes after the window is hidden, so that the notice is
      // what brings the window back.
      writeFileSync(join(folder, "done.md"), "")
      await expect.poll(() => desktop.notices.count()).toBe(1)
      desktop.notices.click()
      await expect.poll(() => desktop.showsOska()).toBe(true)
      await app.window.isAt(`/code/${project.id}/${id}`)
    }
  )
})
