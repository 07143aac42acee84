import { chmodSync, existsSync, mkdirSync, readFileSync, writeFileSync } from "node:fs"
import { join } from "node:path"
import { expect } from "vitest"
import { journey } from "./driver/journey.ts"
import type { OskaApp } from "./driver/OskaApp.ts"

journey(
  "follow a link out of the app: it opens in the browser, and the page stays",
  async ({ app }) => {
    const opened = replaceSystemOpener(app)
    await app.start("--headless", "wendle://code/project/session")
    await expect.poll(() => app.window.path()).toBe("/code/project/session")
    const page = await app.window.page()
    await page.evaluate(() => {
      location.href = "https://example.com/?a=$(id)"
    })
    await expect.poll(opened).toEqual(["https://example.com/?a=$(id)"])
    await page.evaluate(() => {
      document.body.insertAdjacentHTML("beforeend", `<a id="out" href="https://b.test/">b</a>`)
    })
    await page.click("#out", { modifiers: ["ControlOrMeta"] })
    await expect.poll(opened).toEqual(["https://example.com/?a=$(id)", "https://b.test/"])
    expect(await app.window.path()).toBe("/code/project/session")
  }
)

journey("start the app again: it shows the page that was left", async ({ app }) => {
  mkdirSync(app.userData, { recursive: true })
  writeFileSync(join(app.userData, "settings.json"), '{ "lastOrganizationId": "home" }')
  await app.start("--headless")
  const page = await app.window.page()
  await page.evaluate(() => history.pushState(null, "", "/code/project/session?x=1"))
  await expect
    .poll(() => readFileSync(join(app.userData, "settings.json"), "utf8"))
    .toContain("x=1")
  await app.end()
  await app.start("--headless")
  expect((await app.window.page()).url()).toContain("/code/project/session?x=1")
})

/** Stands in for what the system opens links with. Gives the links that it got. */
function replaceSystemOpener(app: OskaApp): () => readonly string[] {
  const folder = join(app.userData, "bin")
  const list = join(folder, "opened")
  mkdirSync(folder, { recursive: true })
  writeFileSync(join(folder, "xdg-open"), `#!/bin/sh\nprintf '%s\\n' "$@" >> '${list}'\n`)
  chmodSync(join(folder, "xdg-open"), 0o700)
  app.environment["PATH"] = `${folder}:${app.environment["PATH"]}`
  return () => (existsSync(list) ? readFileSync(list, "utf8").trim().split("\n") : [])
}
