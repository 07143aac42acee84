/*
 * Follows one permission through its life: given in a first chat of a project, used without a
 * question in a second, and taken back in the project's settings before a third. The file in the
 * home folder is the proof, as its content shows whether a change really happened.
 */
import { expect } from "vitest"
import { FolderChat, HomeFiles } from "./driver/FolderChat.ts"
import { journey } from "./driver/journey.ts"

journey(
  "allow a folder for a project: each of its chats works there, until it is taken back",
  async ({ app }) => {
    const files = new HomeFiles(app)
    files.write("Lists/shopping.txt", "eggs\n")
    await app.startSignedIn("--headless")
    await (await app.cloud()).answerAtOnce()
    const page = await app.window.page()
    // Wide enough for the sidebar.
    await page.setViewportSize({ width: 1280, height: 1000 })
    const project = page
      .getByRole("region", { name: "Projects" })
      .getByRole("link", { name: "The new shop" })
    const chat = new FolderChat(page)
    // Goes back to the project before each question, so that each one begins a new chat there
    // rather than continuing the last.
    const ask = async (question: string): Promise<void> => {
      await project.first().click()
      await page.getByRole("tab", { name: "Chats" }).waitFor()
      await chat.ask(question)
    }

    await ask('Add "milk" to ~/Lists/shopping.txt')
    await chat.allow("Change “shopping.txt” in ~/Lists?", /^Always allow in this project/)
    await chat.hears("“milk” is on the list")

    // Another chat knows the folder with its first question, and need not ask.
    await ask('Replace "milk" by "oat milk" in all notes')
    // No allow step comes before this, so the change can only arrive if the earlier permission
    // covers the new chat.
    await expect.poll(() => files.read("Lists/shopping.txt")).toBe("eggs\noat milk\n")

    await project.first().click()
    await page.getByRole("tab", { name: "Settings" }).click()
    await page.getByRole("button", { name: "Take Lists back" }).click()
    await page.getByText("None yet.").waitFor()
    await ask('Add "bread" to ~/Lists/shopping.txt')
    await chat.deny("Change “shopping.txt” in ~/Lists?", "Not any more")
    expect(files.read("Lists/shopping.txt")).toBe("eggs\noat milk\n")
  }
)
