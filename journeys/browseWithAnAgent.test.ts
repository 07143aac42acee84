/*
 * Lets an agent fill in a web form served by a small dev server, and answers the agent's questions
 * by keyboard. Both journeys go through the same path: a repository with the server is made, its
 * folder is chosen, a request is typed, and a fixed list of questions is confirmed in order. The
 * name in the request decides the ending, since the server answers one name and leaves the other
 * waiting.
 */
import { writeFileSync } from "node:fs"
import { join } from "node:path"
import type { Page } from "playwright"
import { expect } from "vitest"
import { chooseFolder } from "./driver/chooseFolder.ts"
import { journey } from "./driver/journey.ts"
import { makeRepository } from "./driver/makeRepository.ts"
import type { OskaApp } from "./driver/OskaApp.ts"

/**
 * The server listens on port 0, so the system picks a free port and prints it in the address. That
 * is why the question titles match any port number.
 */
const files = {
  "package.json": `{ "type": "module", "scripts": { "dev": "node serve.js" } }`,
  // Whoever is called Slow never gets an answer.
  "serve.js": `import { createServer } from "node:http"
const server = createServer((request, response) => {
  const name = new URL(request.url, "http://a").searchParams.get("name")
  if (name === "Slow") return
  response.setHeader("content-type", "text/html")
  response.end(name === null
    ? '<title>Order</title><form><input name="name" aria-label="Name"><button>Send</button></form>'
    : "<title>Sent</title>Thanks, " + name)
})
server.listen(0, () => console.log("http://localhost:" + server.address().port))
`
}

/** The website stands first, whatever the page says of itself. */
const onPage = (question: string) => new RegExp(`^localhost:\\d+ ?${question}$`)
/**
 * The order counts, because the questions are awaited one after another. Reading is asked for
 * twice: for the empty form and again after the click on “Send”.
 */
const stepsWith = (name: string) => [
  /^Start npm run dev/,
  onPage("Open this page\\?"),
  onPage("Read this page\\?"),
  onPage("Look at the fields and buttons of this page\\?"),
  onPage(`Type “${name}” into “Name”\\?`),
  onPage("Click “Send”\\?"),
  onPage("Read this page\\?")
]

/** Asks for it in a session of the folder, and allows each step by keyboard. */
async function haveFilledIn(app: OskaApp, name: string): Promise<Page> {
  const folder = makeRepository(app)
  for (const [file, text] of Object.entries(files)) writeFileSync(join(folder, file), text)
  await app.startSignedIn("--headless")
  const page = await app.window.page()
  await page.setViewportSize({ width: 1600, height: 860 })
  await chooseFolder(page, folder)
  await page.keyboard.type(`Fill in the form with ${name}`)
  await page.keyboard.press("Enter")
  for (const title of stepsWith(name)) {
    const question = page.getByRole("region", { name: title })
    // Before that it takes no answer.
    await expect
      .poll(() => question.evaluate((element) => element === document.activeElement))
      .toBe(true)
    // Enter goes to whatever has the focus, so the question must hold it first. Waiting until it
    // is hidden keeps the next round from finding the same question, as two titles are alike.
    await page.keyboard.press("Enter")
    await question.waitFor({ state: "hidden" })
  }
  return page
}

journey("have an agent fill in a form of the dev server, beside the session", async ({ app }) => {
  const page = await haveFilledIn(app, "Nora")
  await page.getByText("The page says: Thanks, Nora").waitFor()
  await page.getByRole("tab", { name: "Sent" }).waitFor()
})

journey("click on a page where an agent is at work: it steps back at once", async ({ app }) => {
  const page = await haveFilledIn(app, "Slow")
  // The agent waits for the page that it has sent the form to.
  await expect
    .poll(async () => {
      // The place is measured anew on each try, as the group may move or grow. The click lands 100
      // pixels right of and 200 below its corner, and is repeated until the notice shows.
      const place = (await page.getByRole("group", { name: "Web page" }).boundingBox())!
      await page.mouse.click(place.x + 100, place.y + 200)
      return page.getByText(/I have stopped\..* user takeover/).isVisible()
    })
    .toBe(true)
})
