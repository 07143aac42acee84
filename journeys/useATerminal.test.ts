import { readFileSync } from "node:fs"
import { join } from "node:path"
import type { Page } from "playwright"
import { expect } from "vitest"
import { chooseFolder } from "./driver/chooseFolder.ts"
import { chooseToEdit } from "./driver/chooseToEdit.ts"
import { journey } from "./driver/journey.ts"
import { makeRepository } from "./driver/makeRepository.ts"
import type { OskaApp } from "./driver/OskaApp.ts"

/** A session of a folder, with a terminal beside it that waits for a command. */
async function openTerminal(app: OskaApp) {
  const folder = makeRepository(app)
  app.environment["SHELL"] = "/bin/bash"
  await app.startSignedIn("--headless")
  const page = await app.window.page()
  await page.setViewportSize({ width: 1600, height: 860 })
  await chooseFolder(page, folder)
  await page.keyboard.type("Hello")
  await page.keyboard.press("Enter")
  await page.getByRole("button", { name: "Terminal", exact: true }).waitFor()
  // By keys alone: what is typed next is the shell's, and not the agent's.
  await page.keyboard.press("ControlOrMeta+k")
  await page.getByRole("combobox", { name: "Search and commands" }).waitFor()
  await page.keyboard.type("terminal")
  await page.getByRole("option", { name: "Open a terminal", selected: true }).waitFor()
  await page.keyboard.press("Enter")
  await shows(page, /[#$]$/)
  return { page, at: (path: string) => join(folder, path) }
}

const screen = (page: Page) => page.locator(".xterm-rows:visible")
/** Without the blanks at the ends of lines. */
const textOf = async (page: Page): Promise<string> =>
  (await screen(page).innerText()).replaceAll(/\s+$/gm, "")
const shows = (page: Page, text: RegExp) => expect.poll(() => textOf(page)).toMatch(text)

async function run(page: Page, command: string): Promise<void> {
  await page.keyboard.type(command)
  await page.keyboard.press("Enter")
}

journey("copy and paste in a terminal: whole, and nothing runs by itself", async ({ app }) => {
  const { page, at } = await openTerminal(app)
  await run(page, "clear; printf 'src/e\\314\\201te\\314\\201.ts is here\\n'")
  await shows(page, /^src.* is here\n/)
  const first = (await screen(page).boundingBox())!
  await page.mouse.dblclick(first.x + 12, first.y + 6)
  await page.keyboard.press("Control+Shift+C")
  const clipboard = () => page.evaluate(() => navigator.clipboard.readText())
  await expect.poll(clipboard).toBe("src/e\u0301te\u0301.ts")
  await page.evaluate(() => navigator.clipboard.writeText(""))
  await chooseToEdit(page, "Copy")
  await expect.poll(clipboard).toBe("src/e\u0301te\u0301.ts")

  await page.evaluate(() => navigator.clipboard.writeText("echo a\u001B[201~\ntouch ran\n"))
  await page.keyboard.press("Control+Shift+V")
  await shows(page, /touch ran/)
  await page.keyboard.press("Control+C")
  await run(page, "ls > listed")
  await expect.poll(() => readFileSync(at("listed"), "utf8")).toBe("listed\nnotes.md\n")
})

journey("close a terminal and open it again: its program still runs", async ({ app }) => {
  const { page } = await openTerminal(app)
  await run(page, "clear; sleep 500 & echo begun")
  await shows(page, /begun/)
  // This key is the shell's, as in every terminal.
  await page.keyboard.type("echo one two")
  await page.keyboard.press("Control+W")
  await shows(page, /[#$] echo one$/)
  await page.keyboard.press("Control+C")
  await page.getByRole("button", { name: "Close “Terminal”" }).click()
  await expect.poll(() => page.locator(".xterm").count()).toBe(0)
  await page.keyboard.press("Control+Shift+T")
  await run(page, "jobs")
  await shows(page, /begun[^]*Running +sleep 500/)
  await run(page, "kill %1; exit")
  await expect.poll(() => page.locator(".xterm").count()).toBe(0)

  // The agent's command stands at the prompt, and nobody has run it.
  await page.getByRole("textbox", { name: "Message" }).click()
  await run(page, "Open a terminal beside me")
  const question = page.getByRole("region", { name: "Open a terminal with this" })
  // Before that it takes no answer.
  await expect
    .poll(() => question.evaluate((element) => element === document.activeElement))
    .toBe(true)
  await page.keyboard.press("Enter")
  await page.getByRole("tab", { name: "Terminal" }).click()
  await shows(page, /[#$] git status$/)
})
