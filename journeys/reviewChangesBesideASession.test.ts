/*
 * Builds a repository with a committed file, a branch and open changes, then reviews them beside a
 * session. Edits go both ways: what is typed in the view has to reach the disk, and what is
 * appended on disk has to reach the view. The file's exact bytes are compared after each step,
 * line endings included.
 */
import { execFileSync } from "node:child_process"
import { appendFileSync, mkdirSync, readFileSync, writeFileSync } from "node:fs"
import { join } from "node:path"
import { expect } from "vitest"
import { chooseFolder } from "./driver/chooseFolder.ts"
import { journey } from "./driver/journey.ts"
import { makeRepository } from "./driver/makeRepository.ts"

journey(
  "look through changes, edit one while the agent goes on writing, and compare the branch",
  async ({ app }) => {
    const folder = makeRepository(app)
    const at = (path: string) => join(folder, path)
    // Given with each call, so that commits don't depend on the git settings of the machine.
    const identity = ["-c", "user.name=Ada", "-c", "user.email=ada@example.com"]
    const git = (...args: readonly string[]) =>
      execFileSync("git", [...identity, ...args], { cwd: folder })
    const commit = (message: string) => {
      git("add", "--all")
      git("commit", "--quiet", "--message", message)
    }
    const lines = Array.from({ length: 40 }, (_, index) => `export const day${index} = ${index}`)
    mkdirSync(at("src/lib"), { recursive: true })
    writeFileSync(at("src/lib/days.ts"), `${lines.join("\r\n")}\r\n`)
    commit("Days")
    // Gives the first branch a fixed name, whatever git called it at the start.
    git("branch", "--move", "main")
    git("switch", "--quiet", "--create", "orders")
    writeFileSync(at("orders.md"), "Forty churns\n")
    commit("Orders")
    const changed = `${lines.join("\r\n").replace("day20 = 20", "day20 = 21")}\r\n`
    writeFileSync(at("src/lib/days.ts"), changed)
    writeFileSync(at("new.md"), "New\n")

    await app.startSignedIn("--headless")
    const page = await app.window.page()
    await page.setViewportSize({ width: 1800, height: 900 })
    await chooseFolder(page, folder)
    await page.keyboard.type("Hello")
    await page.keyboard.press("Enter")
    await page.getByRole("button", { name: "Changes", exact: true }).click()

    const text = page.getByRole("textbox", { name: "src/lib/days.ts, now" })
    await page.getByText("hidden lines").first().waitFor()
    // The line stands there in its old and its new form, and the last one is the new. A 0 typed at
    // its end turns 21 into 210.
    await page.getByText("day20").last().click()
    await page.keyboard.press("End")
    await page.keyboard.type("0")
    const edited = changed.replace("day20 = 21", "day20 = 210")
    // Each `toBe` on this reads the file anew until it matches.
    const file = expect.poll(() => readFileSync(at("src/lib/days.ts"), "utf8"))
    await file.toBe(edited)
    appendFileSync(at("src/lib/days.ts"), "// The agent\r\n")
    await page.getByText("// The agent").waitFor()
    // The file is as it was, and so no change any more. Who is typing goes on.
    await text.focus()
    await page.keyboard.press("ControlOrMeta+a")
    // Put in with bare line feeds, yet expected on disk with `\r\n`: the editor has to keep the
    // file's own line endings.
    await page.keyboard.insertText(`${lines.join("\n")}\n`)
    await file.toBe(`${lines.join("\r\n")}\r\n`)
    await page.locator('[data-item-path="src/lib/days.ts"]').waitFor({ state: "detached" })
    // The file has left the list of changes, but the typing must still arrive in it.
    await page.keyboard.type("// Mine")
    await file.toBe(`${lines.join("\r\n")}\r\n// Mine`)

    await page.getByRole("radio", { name: "Branch" }).click()
    await page.getByRole("combobox", { name: "Compare with: main" }).waitFor()
    // This line was committed on `orders` only, so it shows when compared with `main`.
    await page.getByText("Forty churns").waitFor()
  }
)
