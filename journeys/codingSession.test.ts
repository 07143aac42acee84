/*
 * Plays whole coding sessions in the app, on a small repository with a failing test. startCoding
 * writes and commits the project, signs in and chooses its folder, and each journey goes on from
 * that page. One compares the shown change with git's own, one carries waiting messages over a
 * kill, and one moves an app beside the session and works in a copy. Questions of the agent are
 * allowed by the keyboard alone in allowByKeyboard.
 */
import { execFileSync } from "node:child_process"
import { writeFileSync } from "node:fs"
import { join } from "node:path"
import type { Page } from "playwright"
import { expect } from "vitest"
import { chooseFolder } from "./driver/chooseFolder.ts"
import { codeClient } from "./driver/CodeClient.ts"
import { journey } from "./driver/journey.ts"
import { say } from "./driver/language/speakLanguage.ts"
import { makeRepository } from "./driver/makeRepository.ts"
import type { OskaApp } from "./driver/OskaApp.ts"

/**
 * The function subtracts, so add(2, 3) gives -1 where the test wants 5. The server listens on port
 * 0, for which the system chooses a free port, and prints the address that it got.
 */
const files = {
  "package.json": `{ "type": "module", "scripts": { "test": "node --test", "dev": "node serve.js" } }`,
  "serve.js": `import { createServer } from "node:http"
const server = createServer((_, response) => response.end("Hello"))
server.listen(0, () => console.log("http://localhost:" + server.address().port))
`,
  "add.js": "export const add = (a, b) => a - b\n",
  "add.test.js": `import { equal } from "node:assert"
import test from "node:test"
import { add } from "./add.js"
test("adds", () => equal(add(2, 3), 5))
`
}

/** The home of coding, with a project of which one test fails. */
async function startCoding(app: OskaApp) {
  const folder = makeRepository(app)
  for (const [name, text] of Object.entries(files)) writeFileSync(join(folder, name), text)
  // The name and address of the author are given with each call, so the commit does not depend on
  // the settings of the machine.
  const git = (...args: string[]): string =>
    execFileSync("git", ["-c", "user.name=Nora", "-c", "user.email=nora@example.com", ...args], {
      cwd: folder,
      encoding: "utf8"
    })
  git("add", ".")
  // With everything committed, a later diff holds nothing but the agent's change.
  git("commit", "--quiet", "--message", "Begin")
  await app.startSignedIn("--headless")
  const page = await openPage(app)
  await chooseFolder(page, folder)
  return { page, git }
}

async function openPage(app: OskaApp): Promise<Page> {
  const page = await app.window.page()
  await page.setViewportSize({ width: 1280, height: 860 })
  return page
}

/** A question takes the focus once nobody writes, and then its keys. */
async function allowByKeyboard(page: Page, title: string): Promise<void> {
  const card = page.getByRole("region", { name: title })
  // Waits for the focus, because Enter would otherwise go to whatever has it at that moment.
  await expect.poll(() => card.evaluate((element) => element === document.activeElement)).toBe(true)
  await page.keyboard.press("Enter")
  await card.waitFor({ state: "hidden" })
}

const waiting = (page: Page) => page.getByRole("region", { name: "Waiting messages" })

journey("have a failing test mended: the page says what git says", async ({ app }) => {
  const { page, git } = await startCoding(app)
  await page.keyboard.type("Fix the failing test")
  await page.keyboard.press("Enter")
  await allowByKeyboard(page, "Change add.js?")
  await page.getByText("All tests pass now.").waitFor()

  // The name of the button may run over several lines, which the dot matches only with the flag s.
  await page.getByRole("button", { name: /^Worked for .*Changed add\.js/s }).press("Enter")
  await page.getByRole("button", { name: /^Changed add\.js/ }).press("Enter")
  // Keeps the changed lines alone: they begin with one sign, while the heads of the files begin
  // with "---" or "+++". Without lines around the change, the two that remain are the old and the
  // new line.
  const changed = git("diff", "--unified=0").match(/^[-+](?![-+]).*/gm) ?? []
  expect(changed).toHaveLength(2)
  const textsOf = (kind: string) =>
    page.locator(`[data-line][data-line-type=change-${kind}]`).allInnerTexts()
  // The page marks the kind of a line beside its text, so the sign is put back before comparing.
  // Deletions come first, as in git's output for one changed place.
  await expect
    .poll(async () => [
      ...(await textsOf("deletion")).map((text) => `-${text.trim()}`),
      ...(await textsOf("addition")).map((text) => `+${text.trim()}`)
    ])
    .toEqual(changed)
})

journey("say more while the agent works, over a kill: all of it is there once", async ({ app }) => {
  const { page } = await startCoding(app)
  await page.keyboard.type("Start the dev server")
  await page.keyboard.press("Enter")
  // The agent is held at this question, so what is written next has to wait.
  await page.getByRole("button", { name: "Allow once" }).waitFor()
  const row = (text: string) => waiting(page).getByRole("listitem").filter({ hasText: text })
  await page.getByRole("textbox", { name: "Message" }).click()
  for (const text of ["Mind the port", "List the files", "Drop me"]) {
    await page.keyboard.type(text)
    await page.keyboard.press("Enter")
    // Each message has to be in the list before the next is typed, which also keeps their order
    // certain.
    await row(text).getByRole("button", { name: "Drop" }).waitFor()
  }
  await row("Drop me").getByRole("button", { name: "Drop" }).click()
  await row("Mind the port").getByRole("button", { name: "Tell the assistant now" }).click()
  // Once it stands among the user's messages, it has left the waiting ones, and only "List the
  // files" is still to come.
  await page.getByRole("article", { name: "Your message" }).getByText("Mind the port").waitFor()
  await row("List the files").getByRole("button", { name: "Change" }).click()
  await page.getByText("You are changing a waiting message.").waitFor()
  await page.keyboard.press("End")
  await page.keyboard.type(" of this folder")
  await page.keyboard.press("Enter")
  await row("List the files of this folder").waitFor()
  // Killed with a question open and a message waiting, so both have to be found again after the
  // start.
  await app.kill("main process")

  await app.startSignedIn("--headless")
  const later = await openPage(app)
  // The question was not answered before the kill, so it is asked again and can be allowed now.
  await allowByKeyboard(later, "Start npm run dev")
  await later.getByText("I have read what you wrote").waitFor()
  await later.getByRole("region", { name: "Open this address?" }).waitFor()
  await later.getByRole("button", { name: "Stop the answer" }).click()
  await later.getByText("You have stopped the assistant.").waitFor()
  // After a stop the waiting message is sent by hand.
  await waiting(later).getByRole("button", { name: "Send now" }).click()
  await later.getByText("I have only looked at the folder").waitFor()
  // The path begins with a slash, so its first piece is empty: "/code/project/session" gives "",
  // "code", "project" and "session", and the fourth is the id.
  const [, , , sessionId = ""] = (await app.window.path()).split("/")
  const { messages } = await codeClient(later).sessions.messages.query({ sessionId })
  // Sorted by turn. Messages of the same turn keep the order in which they came, since sorting is
  // stable.
  const asked = messages
    .filter(({ role }) => role === "user")
    .toSorted((one, other) => one.turn - other.turn)
    .flatMap(({ contentChunks }) => contentChunks.map((chunk) => "text" in chunk && chunk.text))
  // The exact list shows three things at once: nothing was sent twice, the dropped message is
  // missing, and the changed one has its new text.
  expect(asked).toEqual(["Start the dev server", "Mind the port", "List the files of this folder"])

  // The answer has to be over before the chat is summed up.
  await later.getByRole("button", { name: "Stop the answer" }).waitFor({ state: "hidden" })
  await later.getByRole("textbox", { name: "Message" }).fill("/compact")
  await later.keyboard.press("Enter")
  await later.getByText("Goes on from an earlier conversation").waitFor()
  const articles = await later.getByRole("article").allInnerTexts()
  // The summary is the only article left, so the earlier messages are no longer shown.
  expect(articles).toEqual([expect.stringMatching(say("Summed up the chat so far"))])
})

journey("split a budget in an app beside the session, and go on in a copy", async ({ app }) => {
  const { page } = await startCoding(app)
  await page.keyboard.type("Split my budget")
  await page.keyboard.press("Enter")
  await allowByKeyboard(page, "Use get-budget-data of budget")
  // The app lies in a frame within a frame, so both have to be passed to reach its text.
  const budget = page.frameLocator("iframe[title='budget']").frameLocator("iframe")
  await budget.getByText("Marketing").waitFor()
  await page.getByRole("button", { name: "Open beside the session" }).click()
  await page.getByText("Stands beside the session").waitFor()
  // The app has to show its content again in its new place.
  await budget.getByText("Marketing").waitFor()

  await page.getByRole("button", { name: "Go on from here in another session" }).click()
  await page.getByRole("button", { name: "Copied from another session" }).waitFor()
  await page.getByRole("article", { name: "Your message" }).hover()
  await page.getByRole("button", { name: "Summarize the conversation" }).click()
  await page.getByRole("menuitem", { name: "Summarize up to here" }).click()
  await page.getByText("Summary of what came before").waitFor()
  // In the copy the summary takes the place of the message.
  await page.getByRole("article", { name: "Your message" }).waitFor({ state: "hidden" })

  // Goes back to the first session, which has to be as it was: the app still stands beside it,
  // although its copy was summed up.
  await page.goBack()
  await budget.getByText("Marketing").waitFor()
  await page.getByText("Stands beside the session").waitFor()
})
