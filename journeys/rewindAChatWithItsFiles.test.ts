/*
 * Lets the agent delete a folder and move a file, then takes the chat back to its beginning, with
 * the files. First the rewind is begun by an edit and cancelled, which must change nothing on
 * disk. Then it is carried out with the changes undone.
 */
import { expect } from "vitest"
import { FolderChat, HomeFiles } from "./driver/FolderChat.ts"
import { journey } from "./driver/journey.ts"

journey("rewind a chat, and get the files back", async ({ app }) => {
  const files = new HomeFiles(app)
  files.write("Shop/build/page.js", "1")
  files.write("Shop/2023.txt", "a year", 2023)
  const first = ["2023.txt", "build/page.js"]
  const chat = await FolderChat.begin(app, "Shop")
  const { page } = chat
  const question = page.getByRole("article", { name: "You" })
  const dialog = page.getByRole("alertdialog")

  await chat.ask("Delete the build folders")
  await chat.allow("Delete “build” with 1 file")
  await chat.hears("The build folders are gone")
  await chat.ask("Sort this folder by year")
  await chat.allow("Move “2023.txt”")
  await chat.hears("each file is in the folder of its year")
  expect(files.list("Shop")).toEqual(["2023/2023.txt"])

  // Whoever thinks better of it loses neither files nor words.
  await question.first().hover()
  await question.first().getByRole("button", { name: "Edit" }).click()
  await page.keyboard.type(", please")
  await page.keyboard.press("Enter")
  // The deletion and the move both came after the first question, which makes two.
  await dialog.getByText("has changed files on this computer, 2 times").waitFor()
  await dialog.getByRole("button", { name: "Cancel" }).click()
  await page.getByText("Delete the build folders, please").waitFor()
  expect(files.list("Shop")).toEqual(["2023/2023.txt"])
  // The dialog was cancelled before. This leaves the editing of the question itself.
  await page.getByRole("button", { name: "Cancel" }).click()

  await question.first().hover()
  await question.first().getByRole("button", { name: "Delete from here" }).click()
  await dialog.getByRole("button", { name: "Delete from here" }).click()
  await dialog.getByRole("button", { name: "Undo the changes" }).click()
  // Polled, as the files come back some time after the press: one from deletion, the other from
  // its year's folder.
  await expect.poll(() => files.list("Shop")).toEqual(first)
  await page.getByText("Delete the build folders").waitFor({ state: "detached" })
})
