/*
 * Leaves an organization in three ways while an agent runs a script: by signing out, by a link and
 * by the account menu. The first two are canceled and must change nothing, the third stops the
 * agent. Coming back must not start the work again. The script leaves one line in runs.txt per
 * start, and the journey reads that file at the end to count them.
 */
import { appendFileSync, existsSync, readFileSync, writeFileSync } from "node:fs"
import { join } from "node:path"
import type { Page } from "playwright"
import { expect } from "vitest"
import { clickToClose } from "./driver/clickToClose.ts"
import { codeClient } from "./driver/CodeClient.ts"
import { findDialog } from "./driver/findDialog.ts"
import { journey } from "./driver/journey.ts"
import { makeRepository } from "./driver/makeRepository.ts"

const task = "Fix the failing test"
/** In a link that opens in Halden Stadtwerke, in its first workspace. */
const elsewhere = encodeURIComponent(
  JSON.stringify({
    organizationId: "0b7c7a52-3f0e-4c0d-9a3e-5d1f6c2e8a02",
    workspaceId: "6f1f4a0e-8f0b-4a53-8f43-0f4f0a6b2c01"
  })
)

journey(
  "look into the other organization while an agent works: asked, stopped for good, never run twice",
  async ({ app }) => {
    const folder = makeRepository(app)
    const runs = join(folder, "runs.txt")
    // Adds a line to runs.txt at each start and then waits for done.md. It cannot end by itself
    // before the test writes that file, so the agent is surely busy in between.
    const test = "echo run >> runs.txt; until [ -e done.md ]; do sleep 0.1; done"
    writeFileSync(join(folder, "package.json"), JSON.stringify({ scripts: { test } }))
    await app.startSignedIn("--headless")
    const page = await app.window.page()
    await page.setViewportSize({ width: 1280, height: 800 })
    const code = codeClient(page)
    const project = await code.projects.createLocal.mutate({ rootPath: folder, name: "Notes" })
    const { id } = await code.sessions.create.mutate({
      projectId: project.id,
      hostKind: "local",
      idempotencyKey: "leave",
      content: [{ type: "text", text: task }],
      config: { approvalPolicy: "full" }
    })
    // The agent must be inside the script before anybody tries to leave, or there would be nothing
    // to ask about.
    await expect.poll(() => existsSync(runs)).toBe(true)

    await openAccountMenu(page)
    await page.getByRole("button", { name: "Sign out" }).click()
    let question = await findDialog(page)
    await question.getByText(task).waitFor()
    await clickToClose(question.getByText("Cancel"))
    await page.keyboard.press("Escape")

    await page.getByRole("tab", { name: "Code" }).click()
    // The address changes before the page, and whoever cancels stays on the page that is shown.
    await page.getByRole("combobox", { name: "Project: " }).waitFor()
    await app.startAndEnd("--headless", `wendle://work?share_context=${elsewhere}`)
    question = await findDialog(page)
    await clickToClose(question.getByText("Cancel"))
    // Gives a change that was wrongly carried out time to show. Without the pause the check could
    // pass too early.
    await page.waitForTimeout(1000)
    await app.window.isAt("/code")

    await openAccountMenu(page)
    await page.getByRole("button", { name: "Tidewater Studio" }).click()
    await page.getByText("Halden Stadtwerke").click()
    question = await findDialog(page)
    await clickToClose(question.getByText("Stop and change"))
    await page.getByRole("dialog").waitFor({ state: "detached" })
    await isAt(page, "Halden Stadtwerke")

    // Back to the first organization, where the session was made, to read what became of it.
    await openAccountMenu(page)
    await page.getByRole("button", { name: "Halden Stadtwerke" }).click()
    await page.getByText("Tidewater Studio").click()
    await page.getByRole("dialog").waitFor({ state: "detached" })
    await isAt(page, "Tidewater Studio")
    const status = async () => (await code.sessions.byId.query({ id })).status
    await expect.poll(status).not.toBe("active")
    // Lets a script that might still be waiting come to its end. One line in runs.txt then means
    // that neither the cancels nor the return started it a second time.
    appendFileSync(join(folder, "done.md"), "")
    expect(readFileSync(runs, "utf8")).toBe("run\n")
  }
)

/**
 * Defined below the journey that uses it. That works because the journey's body runs after the
 * whole module has been read.
 */
const openAccountMenu = (page: Page) => page.getByRole("button", { name: "Nora Lindqvist" }).click()

/**
 * Reads the organization from the account menu and closes the menu again, so that the next
 * openAccountMenu finds it closed.
 */
async function isAt(page: Page, organization: string): Promise<void> {
  await openAccountMenu(page)
  await page.getByRole("button", { name: organization }).waitFor()
  await page.keyboard.press("Escape")
  await page.getByRole("dialog").waitFor({ state: "detached" })
}
