import { renameSync, symlinkSync } from "node:fs"
import { expect } from "vitest"
import { FolderChat, HomeFiles } from "./driver/FolderChat.ts"
import { journey } from "./driver/journey.ts"

journey("lose the way to a folder again and again: each line is added once", async ({ app }) => {
  const files = new HomeFiles(app)
  files.write("Lists/shopping.txt", "eggs\n")
  const chat = await FolderChat.begin(app, "Lists")
  const cloud = await app.cloud()
  const faults = {
    milk: { toComputer: { 1: "lost", 3: "cut" }, toWorkspace: { 1: "doubled", 2: "last" } },
    bread: { refusals: [503, 429] }
  } as const
  for (const [line, fault] of Object.entries(faults)) {
    await cloud.disturbBridge(fault)
    await chat.ask(`Add "${line}" to shopping.txt`)
    await chat.allow("Change “shopping.txt”")
    await chat.hears(`“${line}” is on the list`)
    await chat.page.getByRole("button", { name: "Stop the answer" }).waitFor({ state: "hidden" })
  }
  expect(files.read("Lists/shopping.txt")).toBe("eggs\nmilk\nbread\n")
})

journey(
  "put a link in the place of a folder: it is gone for the chat, and others never find it",
  async ({ app }) => {
    const files = new HomeFiles(app)
    files.write("Lists/shopping.txt", "eggs\n")
    files.write("Private/shopping.txt", "a present\n")
    const chat = await FolderChat.begin(app, "Lists")
    await chat.ask('Add "milk" to shopping.txt')
    await chat.allow("Change “shopping.txt” in ~/Lists?")
    await chat.hears("“milk” is on the list")

    renameSync(files.pathOf("Lists"), files.pathOf("Old lists"))
    symlinkSync(files.pathOf("Private"), files.pathOf("Lists"))
    await chat.openFolders()
    await chat.page.getByText("Not there any more").waitFor()
    await chat.closeMenu()
    await chat.ask('Add "milk" to ~/Lists/shopping.txt')
    await chat.prompt("Change “shopping.txt” in ~/Private?").waitFor()
    expect(files.read("Private/shopping.txt")).toBe("a present\n")

    await app.signOut()
    await (await app.signInScreen()).signInAsColleague()
    await chat.page.getByRole("tab", { name: "Work" }).click()
    await chat.openFolders()
    await chat.page.getByText("Add a folder of this computer").waitFor()
    expect(await chat.prompt("shopping.txt").count()).toBe(0)
  }
)

journey(
  "set a question aside that doesn't get through, and load the page again: it keeps its folder",
  async ({ app }) => {
    const files = new HomeFiles(app)
    files.write("Lists/shopping.txt", "eggs\n")
    const chat = await FolderChat.begin(app, "Lists")
    const { page } = chat
    const cloud = await app.cloud()
    await cloud.disturb({ path: "/chat/send", delayMs: 60 * 60_000 })
    await chat.ask('Add "milk" to shopping.txt')
    await page.getByRole("button", { name: "New chat" }).click()
    await page.getByText("Not sent yet").waitFor()
    await cloud.disturb({ path: "/chat/send", delayMs: 1000 })
    await page.reload()

    // By itself, and without a page that shows it.
    await page.getByRole("link", { name: /^(New chat|One more on the list)/ }).click()
    await chat.allow("Change “shopping.txt” in ~/Lists?")
    await chat.hears("“milk” is on the list")
    await chat.openFolders()
    await page.getByRole("button", { name: "Write about Lists" }).waitFor()
  }
)
