/*
 * Two journeys answer coding sessions from the inbox. The first settles questions and permissions
 * by keys and checks what Today lists afterwards. The second changes the organization and checks
 * that a waiting request is not seen in the other one, and is there again on return with the words
 * typed into it. Both begin with startCoding, which makes a repository with folders to delete,
 * settles what bots and projects ask, and returns the means to begin sessions.
 */
import { mkdirSync, writeFileSync } from "node:fs"
import { join } from "node:path"
import type { Locator, Page } from "playwright"
import { expect } from "vitest"
import { inboxItemSchema } from "#shared/records/bots/InboxItem.ts"
import { botClient } from "./driver/botClient.ts"
import { clickToClose } from "./driver/clickToClose.ts"
import { codeClient } from "./driver/CodeClient.ts"
import { findDialog } from "./driver/findDialog.ts"
import { journey } from "./driver/journey.ts"
import { makeRepository } from "./driver/makeRepository.ts"
import type { OskaApp } from "./driver/OskaApp.ts"

/** What bots and projects ask from the start would stand between the rest. */
async function settleBots(page: Page): Promise<void> {
  const { inbox, projectInbox } = botClient(page)
  const { items } = await inbox.all.query()
  for (const { botId, item } of items) {
    const { inboxItemId } = inboxItemSchema.parse(item)
    await inbox.dismiss.mutate({ botId, inboxItemId })
  }
  const { asks } = await projectInbox.list.query({ projectId: null })
  for (const { askId, choices, settled } of asks) {
    // The list can hold asks that are settled already; those need no second answer.
    if (settled) continue
    // Any answer will do, so the first choice is taken; an ask without choices gets null.
    await projectInbox.answer.mutate({ askId, choice: choices[0]?.label ?? null, text: null })
  }
}

/** Opens the page of coding, with a way to begin sessions that ask for something. */
async function startCoding(app: OskaApp) {
  const folder = makeRepository(app)
  for (const name of ["build", "dist"]) {
    mkdirSync(join(folder, name))
    writeFileSync(join(folder, name, "made.txt"), "Made\n")
  }
  // Git ignores both folders, so the files made in them do not show up as changes of the
  // repository.
  writeFileSync(join(folder, ".gitignore"), "build\ndist\n")
  await app.startSignedIn("--headless")
  const page = await app.window.page()
  await page.setViewportSize({ width: 1280, height: 860 })
  const { projects, sessions } = codeClient(page)
  const { id: projectId } = await projects.createLocal.mutate({ rootPath: folder, name: "Notes" })
  // Must come before sessions are begun: the journeys read exact counts such as "1 waits for you",
  // and other open items would add to them.
  await settleBots(page)
  await page.getByRole("tab", { name: "Code" }).click()
  return {
    page,
    inbox: page.getByRole("button", { name: /^Inbox/ }),
    ask: async (text: string) => {
      const content = [{ type: "text" as const, text }]
      // The text is the idempotency key as well, so each session of a journey needs a text of its
      // own.
      const common = { projectId, hostKind: "local" as const, idempotencyKey: text }
      await sessions.create.mutate({ ...common, content })
    }
  }
}

const focused = (page: Page) => page.evaluate(() => document.activeElement?.textContent ?? "")

/** A press counts once the question has stood for a moment. */
const pressUntil = (page: Page, key: string, shown: Locator) =>
  expect
    .poll(async () => {
      // Each try presses first and then gives the result half a second to show. A wait that runs
      // out becomes false, and the poll tries again.
      await page.keyboard.press(key)
      return shown.waitFor({ timeout: 500 }).then(
        () => true,
        () => false
      )
    })
    .toBe(true)

/** Goes on from a row to its card and answers there. A press counts once the card has stood for a moment. */
async function answerCard(page: Page, key: string): Promise<void> {
  await page.keyboard.press("Enter")
  // The row begins with the command, as in "Run rm -r build", and the card with the question.
  // Until the focus has moved from one to the other, the key would act on the row.
  await expect.poll(() => focused(page)).toMatch(/^Run this command\?/)
  await expect
    .poll(async () => {
      // Pressed only while the card has the focus. After the answer the focus is elsewhere, and
      // the key would act on something else.
      if ((await focused(page)).startsWith("Run this command?")) await page.keyboard.press(key)
      return focused(page)
    })
    .not.toMatch(/^Run this command\?/)
}

journey("answer all sessions from the inbox by keys alone", async ({ app }) => {
  const { page, inbox, ask } = await startCoding(app)
  await ask("Clean the build folder")
  // The first session has to wait in the inbox before the second begins, so that they arrive in a
  // known order.
  await inbox.getByText("1 waits for you").waitFor()
  await ask("Which database?")
  await inbox.getByText("2 wait for you").waitFor()

  await inbox.focus()
  await page.keyboard.press("Enter")
  await expect.poll(() => focused(page)).toMatch(/^Which one do you lean towards/)
  await page.keyboard.press("Enter")
  await expect.poll(() => focused(page)).toMatch(/^Which one do you lean towards\?1 of 3/)
  await page.keyboard.press("Tab")
  await page.keyboard.press("Tab")
  await pressUntil(page, "Enter", page.getByRole("region", { name: "What will be stored?" }))
  // From the field for an answer of one's own up to the options.
  await page.keyboard.press("ArrowUp")
  await expect.poll(() => focused(page)).toMatch(/Measurements/)
  await pressUntil(page, "1", page.getByRole("button", { name: "Accounts", pressed: true }))
  await page.keyboard.press("Tab")
  await pressUntil(page, "Enter", page.getByRole("region", { name: "What must never happen" }))
  await page.keyboard.type("Lose it")
  // One button joins the answers in the order of the questions: Accounts came from the key 1, and
  // "Lose it" was typed.
  await pressUntil(page, "Enter", page.getByRole("button", { name: /SQLite, Accounts, Lose it/ }))
  await expect.poll(() => focused(page)).toMatch(/^Run rm -r build/)

  await answerCard(page, "Enter")
  // The session goes on, and asks for the next folder.
  const next = page.getByRole("button", { name: /^Run rm -r dist.*ago|^Run rm -r dist.*Now/ })
  await next.focus()
  // Escape refuses where Enter allowed: the entry with Deny under Today comes from this.
  await answerCard(page, "Escape")
  await page.getByText("Nothing waits for you").last().waitFor()
  const today = page.getByRole("region", { name: "Today" })
  await today.getByRole("button", { name: /SQLite, Accounts, Lose it/ }).waitFor()
  await today.getByRole("button", { name: /· Deny/ }).waitFor()
  await inbox.getByText(/for you/).waitFor({ state: "detached" })
})

journey("find nothing of one organization in the inbox of another", async ({ app }) => {
  const { page, inbox, ask } = await startCoding(app)
  const moveTo = async (from: string, to: string, leavesAgents: boolean) => {
    await page.getByRole("button", { name: /Nora Lindqvist/ }).click()
    await page.getByRole("button", { name: from }).click()
    await page.getByText(to).click()
    // The first move leaves a waiting session behind and has a dialog to confirm; the way back has
    // none.
    if (leavesAgents) await clickToClose((await findDialog(page)).getByText("Change, go on later"))
    await page.getByRole("dialog").waitFor({ state: "detached" })
    await page.getByRole("tab", { name: "Code" }).click()
  }
  await ask("Clean the build folder")
  await inbox.getByText("1 waits for you").waitFor()
  await inbox.click()
  const request = page.getByRole("region", { name: "Run this command?" })
  // Written but not sent. After both moves the field must hold the same words.
  await request.getByRole("textbox").fill("Keep it")

  await moveTo("Tidewater Studio", "Halden Stadtwerke", true)
  await inbox.click()
  await page.getByText("Nothing waits for you").last().waitFor()
  // count() does not wait, so the text of the empty inbox has to be there first.
  expect(await inbox.getByText(/for you/).count()).toBe(0)

  await moveTo("Halden Stadtwerke", "Tidewater Studio", false)
  await inbox.click()
  await expect.poll(() => request.getByRole("textbox").inputValue()).toBe("Keep it")
})
