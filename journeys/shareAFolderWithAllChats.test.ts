/*
 * Sets two rules in the settings, one folder that may only be read and one that is closed to the
 * assistant, and then asks for a change in each. The answers must give the two different reasons,
 * and the files must still hold what was written at the start.
 */
import { expect } from "vitest"
import { FolderChat, HomeFiles } from "./driver/FolderChat.ts"
import { journey } from "./driver/journey.ts"
import { pickFolder } from "./driver/pickFolder.ts"

journey(
  "share a folder with all chats, only to be read, and keep the assistant out of another one",
  async ({ app }) => {
    const files = new HomeFiles(app)
    files.write("Lists/shopping.txt", "eggs\n")
    files.write("Diary/today.txt", "rain\n")
    await app.startSignedIn("--headless")
    await (await app.cloud()).answerAtOnce()
    const chat = new FolderChat(await app.window.page())
    const { page } = chat
    await page.setViewportSize({ width: 1280, height: 800 })
    await page.getByRole("textbox", { name: "Message" }).waitFor()
    await page.keyboard.press("Control+,")
    await page.getByRole("button", { name: "Folders", exact: true }).click()
    // Two buttons carry this name. The first adds a folder to the shared ones, the last adds one
    // to those the assistant is kept out of.
    const add = page.getByRole("button", { name: "Add a folder" })
    await add.first().click()
    await pickFolder(page, "Lists")
    await page.getByRole("combobox", { name: "What may happen in Lists" }).click()
    await page.getByRole("option", { name: "Only read" }).click()
    await add.last().click()
    await pickFolder(page, "Diary")
    await page.getByRole("button", { name: "Remove Diary" }).waitFor()
    await page.keyboard.press("Escape")

    await chat.ask('Add "milk" to ~/Lists/shopping.txt')
    await chat.hears("and not change it")
    await chat.ask('Add "sun" to ~/Diary/today.txt')
    await chat.hears("the user excluded it")
    expect(files.read("Lists/shopping.txt")).toBe("eggs\n")
    expect(files.read("Diary/today.txt")).toBe("rain\n")
  }
)
