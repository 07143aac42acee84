/*
 * Follows links in each direction: out of the app to the browser, from the system into a window,
 * and from an agent's answer to a file or another session. Where links lead out, the system's
 * opener is replaced before the app starts, and the journey reads from the replacement which
 * addresses were handed over. Another journey ends and starts the app to see that it comes back to
 * the page that was left.
 */
import { readFileSync, writeFileSync } from "node:fs"
import { join } from "node:path"
import { expect } from "vitest"
import { codeClient } from "./driver/CodeClient.ts"
import { journey } from "./driver/journey.ts"
import { KeyRing } from "./driver/KeyRing.ts"
import { makeRepository } from "./driver/makeRepository.ts"
import { replaceSystemOpener } from "./driver/replaceSystemOpener.ts"

journey(
  "follow a link out of the app: it opens in the browser, and the page stays",
  async ({ app }) => {
    const opened = replaceSystemOpener(app)
    await app.startSignedIn("--headless", "wendle://code/project/session")
    await app.window.isAt("/code/project/session")
    const page = await app.window.page()
    await page.evaluate(() => {
      // The page itself tries to leave. A shell would run the $(id) in this address as a command,
      // so it has to reach the opener letter for letter.
      location.href = "https://example.com/?a=$(id)"
    })
    await expect.poll(opened).toEqual(["https://example.com/?a=$(id)"])
    await page.evaluate(() => {
      document.body.insertAdjacentHTML("beforeend", `<a id="out" href="https://b.test/">b</a>`)
    })
    // With this modifier a browser opens a link in a new tab, which is another way out than the
    // change of address above.
    await page.click("#out", { modifiers: ["ControlOrMeta"] })
    await expect.poll(opened).toEqual(["https://example.com/?a=$(id)", "https://b.test/"])
    // Neither way out may have moved the window from the page it began on.
    expect(await app.window.path()).toBe("/code/project/session")
  }
)

journey(
  "follow a link with words for a new chat: they stand there, and nowhere else",
  async ({ app }) => {
    await app.startSignedIn("--headless")
    await app.window.isAt("/work")
    const page = await app.window.page()
    // A narrow window hides the tabs.
    await page.setViewportSize({ width: 1280, height: 800 })
    const field = page.getByRole("textbox", { name: "Message" })
    await field.waitFor()
    // A second start while the app is running: the link has to reach the window that is already
    // open. Its %20 is a space, so the draft reads “Dear Ann”.
    await app.startAndEnd("--headless", "wendle://chat?draft=Dear%20Ann")
    await page.getByText("Dear Ann").waitFor()
    await page.getByRole("tab", { name: "Work" }).click()
    // The field is read only once the other tab's page is there; before that it could still be the
    // chat's.
    await app.window.shows("Plan the open day")
    expect(await field.innerText()).not.toContain("Ann")
    await page.getByRole("tab", { name: "Chat" }).click()
    await page.getByText("Dear Ann").waitFor()
  }
)

journey.skipIf(!KeyRing.isAvailable)(
  "start the app again: it shows the page that was left",
  async ({ app }) => {
    const keyRing = await KeyRing.start()
    Object.assign(app.environment, keyRing.environment)
    await app.startSignedIn("--headless")
    // Where everybody begins; what comes before would be led there.
    await app.window.isAt("/work")
    const page = await app.window.page()
    // pushState changes the address without loading a page, so the app has to notice the move by
    // itself. The x=1 is a mark that can be found in the settings file.
    await page.evaluate(() => history.pushState(null, "", "/chat?x=1"))
    // The app may end only after the address is on disk, or the next start would not know of it.
    await expect
      .poll(() => readFileSync(join(app.userData, "settings.json"), "utf8"))
      .toContain("x=1")
    await app.end()
    await app.start("--headless")
    await app.window.isAt("/chat")
    await app.end()
    await keyRing.stop()
  }
)

journey("open a link of an answer: its address is shown before it opens", async ({ app }) => {
  const opened = replaceSystemOpener(app)
  await app.startSignedIn("--headless")
  const page = await app.window.page()
  await page.getByRole("textbox", { name: "Message" }).fill("Compare the storage plans")
  await page.keyboard.press("Enter")
  const link = page.getByRole("link", { name: "#482" }).first()
  // The link is part of an answer that has yet to be written, hence the long wait.
  await link.click({ timeout: 50_000 })
  const address = "https://git.example/tidewater/shop/pull/482"
  const question = page.getByRole("alertdialog", { name: "Open this link?" })
  await question.getByText(address).waitFor()
  // Read once, without polling: the question is on the screen, and nothing may have been opened
  // before it is answered.
  expect(opened()).toEqual([])
  // With the box ticked, the next click on the link opens it without asking, which is why the
  // address stands twice at the end.
  await question.getByRole("checkbox").click()
  await question.getByRole("button", { name: "Open link" }).click()
  await expect.poll(opened).toEqual([address])
  await link.click()
  await expect.poll(opened).toEqual([address, address])
})

journey(
  "open what an agent links: a file beside its answer, and the session that it names",
  async ({ app }) => {
    const folder = makeRepository(app)
    await app.startSignedIn("--headless")
    const page = await app.window.page()
    await page.setViewportSize({ width: 1280, height: 860 })
    const code = codeClient(page)
    const project = await code.projects.createLocal.mutate({ rootPath: folder, name: "Notes" })
    // The text is also the idempotency key, so each session needs a text of its own.
    const begin = (text: string) =>
      code.sessions.create.mutate({
        projectId: project.id,
        hostKind: "local",
        idempotencyKey: text,
        content: [{ type: "text", text }]
      })
    const { id } = await begin("Which database?")
    // Contains the first session's id, so it can only be written once that session exists, and it
    // must be there before the second one looks around.
    const readme = `See [the notes](notes.md#L1) and wendle://code-session/${id} first.`
    writeFileSync(join(folder, "README.md"), readme)
    await begin("Look around")
    await page.getByRole("tab", { name: "Code" }).click()
    await page.getByRole("link", { name: "Look around" }).click()
    await page.getByRole("link", { name: "the notes" }).click()
    await page.getByRole("tab", { name: "notes.md" }).waitFor()
    // The README names the session by its id alone, yet the link is found by the session's words.
    // Searching within main leaves out links elsewhere on the page.
    await page.getByRole("main").getByRole("link", { name: "Which database?" }).click()
    await expect.poll(() => app.window.path()).toContain(id)
    await page.getByRole("article", { name: "Your message" }).getByText("Which database?").waitFor()
  }
)

journey("a link that no program opens: the window says so", async ({ app }) => {
  await app.startSignedIn("--headless")
  const page = await app.window.page()
  await page.evaluate(() => {
    document.body.insertAdjacentHTML("beforeend", `<a id="out" href="nobodys:link">b</a>`)
  })
  // Sends the event straight to the element, without the checks and the mouse movement of a real
  // click.
  await page.locator("#out").dispatchEvent("click")
  await page.getByText("No application on this computer opens nobodys: links.").waitFor()
})
