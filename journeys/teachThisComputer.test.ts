import { mkdirSync, writeFileSync } from "node:fs"
import { join } from "node:path"
import { expect } from "vitest"
import { codeClient } from "./driver/CodeClient.ts"
import { journey } from "./driver/journey.ts"
import { makeRepository } from "./driver/makeRepository.ts"
import { openAccountPage } from "./driver/openAccountPage.ts"

journey(
  "write a skill for this computer, switch it off and delete it; use a plugin in one project",
  async ({ app }) => {
    const folder = makeRepository(app)
    const plugin = join(folder, ".oska", "plugins", "tides")
    mkdirSync(plugin, { recursive: true })
    writeFileSync(join(plugin, "plugin.json"), JSON.stringify({ displayName: "Tide tables" }))
    await app.startSignedIn("--headless")
    const code = codeClient(await app.window.page())
    await code.projects.createLocal.mutate({ rootPath: folder, name: "Notes" })
    const listSkills = async () => (await code.sessionConfig.listHostSkills.query()).skills

    const page = await openAccountPage(app, "Skills")
    await page.getByRole("link", { name: "New skill on this computer" }).click()
    await page.getByRole("textbox", { name: "Name", exact: true }).fill("Weekly minutes")
    await page.getByRole("textbox", { name: "SKILL.md" }).focus()
    await page.keyboard.insertText("Decisions first, then who does what.")
    await page.getByRole("button", { name: "Save", exact: true }).click()
    await page.getByRole("heading", { name: "weekly-minutes" }).waitFor()
    expect(await listSkills()).toMatchObject([
      { name: "weekly-minutes", body: "Decisions first, then who does what.", projectId: null }
    ])

    await page.getByRole("link", { name: "Skills", exact: true }).click()
    await page.getByLabel("Search skills").fill("weekly min")
    await page.getByRole("switch", { name: "Use “weekly-minutes”" }).click()
    await expect.poll(async () => (await listSkills())[0]?.enabled).toBe(false)
    await page.getByRole("button", { name: "Delete “weekly-minutes”" }).click()
    await page.getByRole("button", { name: "Delete skill" }).click()
    await expect.poll(listSkills).toEqual([])

    await openAccountPage(app, "Plugins of this computer")
    const isOn = async () => (await code.sessionConfig.listHostPlugins.query()).plugins[0]?.enabled
    const wasOn = await isOn()
    await page.getByRole("switch", { name: "Use Tide tables" }).click()
    await expect.poll(isOn).toBe(!wasOn)
  }
)
