/*
 * Prepares files in the home folder of an app under test and leads a chat whose assistant works on
 * them. A journey writes files first, begins a chat with their folder, asks, and then answers the
 * prompts that hold back each change. What the page says and what lies on the disk are read
 * separately, so a journey can compare the two.
 */
import { mkdirSync, readdirSync, readFileSync, utimesSync, writeFileSync } from "node:fs"
import { dirname, join } from "node:path"
import type { Locator, Page } from "playwright"
import type { OskaApp } from "./OskaApp.ts"
import { pickFolder } from "./pickFolder.ts"
import { press } from "./press.ts"

/** Files of the app's user. */
export class HomeFiles {
  readonly #home: string

  constructor(app: OskaApp) {
    this.#home = app.environment["HOME"]!
  }

  /** With the year of its last change. */
  write(name: string, text: string, year = 2024): void {
    const path = this.pathOf(name)
    mkdirSync(dirname(path), { recursive: true })
    writeFileSync(path, text)
    // Midnight UTC in the middle of the year, so 2024 stays 2024 in every time zone. It is set
    // after the writing, which would put the present time there.
    const time = new Date(`${year}-06-01`)
    utimesSync(path, time, time)
  }

  read(name: string): string {
    return readFileSync(this.pathOf(name), "utf8")
  }

  /** All that lies in a folder, without the folders that hold it. */
  list(folder: string): readonly string[] {
    // For "Reports", a file at Reports/2024/a.txt comes out as "2024/a.txt". Give the folder
    // without a slash at its end, or the cut takes the first letter of each name too. A folder
    // that doesn't exist throws.
    return readdirSync(this.pathOf(folder), { recursive: true, withFileTypes: true })
      .filter((entry) => entry.isFile())
      .map((entry) => join(entry.parentPath, entry.name).slice(this.pathOf(folder).length + 1))
      .toSorted()
  }

  pathOf(name: string): string {
    return join(this.#home, name)
  }
}

/** A chat of the work surface, whose assistant works in folders of this computer. */
export class FolderChat {
  readonly page: Page

  /** Begins a chat that has the folder, and whose assistant asks before each change. */
  static async begin(app: OskaApp, folder: string): Promise<FolderChat> {
    await app.startSignedIn("--headless")
    await (await app.cloud()).answerAtOnce()
    const chat = new FolderChat(await app.window.page())
    // Wide enough for the sidebar.
    await chat.page.setViewportSize({ width: 1280, height: 800 })
    await chat.page.getByRole("tab", { name: "Work" }).click()
    await chat.openFolders()
    await chat.page.getByRole("button", { name: "Add a folder" }).click()
    await pickFolder(chat.page, folder)
    await chat.page.getByRole("button", { name: `Write about ${folder}` }).waitFor()
    await chat.page.getByRole("radio", { name: "Ask first" }).click()
    await chat.closeMenu()
    return chat
  }

  constructor(page: Page) {
    this.page = page
  }

  async openFolders(): Promise<void> {
    await this.page.getByRole("button", { name: "Tools" }).click()
    // Without `exact`, longer names that contain the word would match too, and Playwright refuses
    // to click when several elements fit.
    await this.page.getByRole("button", { name: "Folders", exact: true }).click()
  }

  async closeMenu(): Promise<void> {
    // Once for each of the two steps by which `openFolders` went in.
    await this.page.keyboard.press("Escape")
    await this.page.keyboard.press("Escape")
  }

  async ask(question: string): Promise<void> {
    await this.page.getByRole("textbox", { name: "Message" }).fill(question)
    await this.page.keyboard.press("Enter")
  }

  /** What the assistant wants to do, by words of it. */
  prompt(words: string | RegExp): Locator {
    // The field for a reason tells a prompt from other regions. The locator searches anew at each
    // use, so `allow` and `deny` can see by it that the prompt has gone.
    return this.page
      .getByRole("region")
      .filter({ has: this.page.getByRole("textbox", { name: "Why not?" }), hasText: words })
  }

  /**
   * The words must fit a single prompt, and the answer a single button in it; pass a narrower
   * answer where several begin with "Allow".
   */
  async allow(words: string | RegExp, answer = /^Allow/): Promise<void> {
    const prompt = this.prompt(words)
    await press(prompt.getByRole("button", { name: answer }), () => prompt.isHidden())
  }

  async deny(words: string | RegExp, reason: string): Promise<void> {
    const prompt = this.prompt(words)
    // The reason goes in first, because the press takes the prompt away together with its field.
    await prompt.getByRole("textbox", { name: "Why not?" }).fill(reason)
    await press(prompt.getByRole("button", { name: /^(Deny|Don’t)/ }), () => prompt.isHidden())
  }

  async hears(text: string | RegExp): Promise<void> {
    // An older answer with the same text satisfies this at once, so ask for words that only the
    // new one has.
    await this.page.getByRole("article", { name: "Assistant" }).getByText(text).last().waitFor()
  }

  async undo(): Promise<void> {
    // Takes the lowest such button on the page, and returns after the click without waiting for
    // files to change back.
    await this.page.getByRole("button", { name: /^Undo/ }).last().click()
  }
}
