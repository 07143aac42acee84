/*
 * Goes the whole way of a first start: a folder is made on the disk, the app is started by its
 * script, somebody signs in and picks the folder as a project. The journeys differ in the variable
 * for the agent runtime, which they change before beginWithAFolder starts the app.
 */
import { mkdirSync, writeFileSync } from "node:fs"
import { join } from "node:path"
import type { Page } from "playwright"
import { journey } from "./driver/journey.ts"
import type { OskaApp } from "./driver/OskaApp.ts"
import { pickFolder } from "./driver/pickFolder.ts"

/** As `npm start` begins it, with nothing set by hand. */
async function beginWithAFolder(app: OskaApp): Promise<Page> {
  const folder = join(app.userData, "..", "..", "notes")
  // This throws when the folder is there already, so the function can be used once for each
  // installation.
  mkdirSync(folder)
  writeFileSync(join(folder, "notes.md"), "One\n")
  app.script = "scripts/run.mjs"
  await app.start("start", "--headless")
  await (await app.signInScreen()).signIn()
  const page = await app.window.page()
  await page.setViewportSize({ width: 1280, height: 860 })
  await page.getByRole("tab", { name: "Code" }).click()
  await page.getByRole("combobox", { name: "Project: " }).click()
  await page.getByRole("option", { name: "Choose a folder on this computer" }).click()
  await pickFolder(page, "notes")
  return page
}

journey("code in a folder right after the first start", async ({ app }) => {
  delete app.environment["OSKA_AGENT_RUNTIME"]
  const page = await beginWithAFolder(app)
  // The picked folder has to be the chosen project before the question is sent.
  await page.getByRole("combobox", { name: "Project: notes" }).waitFor()
  await page.getByRole("textbox", { name: "Message" }).fill("What is here?")
  await page.keyboard.press("Enter")
  await page.getByText("I have only looked at the folder").waitFor()
})

journey("read why nobody can code where there is no runtime", async ({ app }) => {
  app.environment["OSKA_AGENT_RUNTIME"] = ""
  const page = await beginWithAFolder(app)
  await page.getByText("Agents can’t work on this computer").waitFor()
})
