/*
 * Runs a small script with two windows in place of the usual one and checks that both show the
 * same stored words: after a change, without network, after a killed main process and with a
 * damaged database. The script is built once for all journeys, while each journey gets its own
 * service through the fixture. Nothing starts the app but the journeys themselves, since some
 * prepare its folder first.
 */
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import type { Page } from "playwright"
import { afterAll, beforeAll, expect } from "vitest"
import { CloudService } from "./driver/CloudService.ts"
import { journey } from "./driver/journey.ts"
import type { OskaApp } from "./driver/OskaApp.ts"
import { buildTwoWindows } from "./fixtures/buildTwoWindows.ts"

const folder = mkdtempSync(join(tmpdir(), "two-windows-"))
let script: string
beforeAll(async () => {
  script = await buildTwoWindows(folder)
})
afterAll(() => rmSync(folder, { recursive: true }))

/**
 * What stands before use() runs ahead of the journey: the script and the environment must be set
 * before the app starts. What follows runs afterwards, and ends the app before the service it
 * talks to is removed.
 */
const sharing = journey.extend<{ cloud: CloudService }>({
  cloud: async ({ app }, use) => {
    const cloud = await CloudService.start()
    await cloud.welcomeStrangers()
    app.script = script
    Object.assign(app.environment, cloud.environment)
    await use(cloud)
    await app.end()
    await cloud.remove()
  }
})

async function windowsOf(app: OskaApp): Promise<readonly Page[]> {
  const pages = (await app.window.page()).context().pages()
  return pages.filter((page) => page.url().startsWith("https://app.oska"))
}

/** Waits until both windows show the words. */
async function bothShow(app: OskaApp, words: string): Promise<void> {
  const texts = async () =>
    Promise.all((await windowsOf(app)).map((page) => page.innerText("#root")))
  // Without words the trailing space is trimmed, so the text expected is "Oska knows:".
  const text = `Oska knows: ${words}`.trim()
  await expect.poll(texts).toEqual([text, text])
}

sharing("change a list in one window: the other shows it", async ({ app, cloud }) => {
  await app.start("--headless")
  await bothShow(app, "")
  const [first, second] = await windowsOf(app)
  await first!.evaluate(() => window.words.change(["Rotor"]))
  await bothShow(app, "Rotor")
  await second!.evaluate(() => window.words.save(["Rotor", "blade"]))
  await second!.evaluate(() => window.words.refresh())
  await bothShow(app, "Rotor blade")
  expect(await cloud.arrived()).toContain("POST /api/trpc/user.setDictationVocabulary")
})

sharing("start again without network: both windows show the last data", async ({ app, cloud }) => {
  await app.start("--headless")
  const [first] = await windowsOf(app)
  await first!.evaluate(() => window.words.save(["Rotor"]))
  await first!.evaluate(() => window.words.refresh())
  await bothShow(app, "Rotor")
  await app.end()
  // Gone before the second start, so the words can only come from what the app stored.
  await cloud.goAway()
  await app.start("--headless")
  await bothShow(app, "Rotor")
})

sharing(
  "lose the main process while it writes: what it stored is whole",
  async ({ app, cloud }) => {
    await app.start("--headless")
    const [first] = await windowsOf(app)
    // Far more often than it stores them.
    await first!.evaluate(async () => {
      for (let count = 0; count < 100; count++) {
        window.words.change(Array(2000).fill(`word${count}`))
        await new Promise((resolve) => setTimeout(resolve, 10))
      }
      // Goes on after evaluate has returned, so the kill falls among changes and not after them.
      setInterval(() => window.words.change(Array(2000).fill("word100")), 10)
    })
    await app.kill("main process")
    await cloud.goAway()
    await app.start("--headless")
    await app.window.shows("knows: w")
    // The text reads "Oska knows: word7 word7 …", so the first two pieces are dropped and the
    // words remain.
    const [, , ...words] = (await (await app.window.page()).innerText("#root")).split(" ")
    // Any of the states will do, as long as it is complete: a torn one would have fewer than 2000
    // words or mix two counts.
    expect({ count: words.length, kinds: new Set(words).size }).toEqual({ count: 2000, kinds: 1 })
  }
)

sharing(
  "start with damaged copies: they are set aside, and new ones made",
  async ({ app, cloud }) => {
    const databases = join(app.userData, "databases")
    mkdirSync(databases, { recursive: true })
    // Written before the first start, so that the app meets it when it opens its databases.
    writeFileSync(join(databases, "queries.sqlite"), "no database")
    await app.start("--headless")
    await bothShow(app, "")
    expect(app.log()).toContain("Setting a database aside")
    expect(await cloud.arrived()).toContainEqual(
      expect.stringContaining("/api/trpc/user.getDictationVocabulary")
    )
  }
)

sharing(
  "see a picture that the service has: the page loads it from there",
  async ({ app, cloud }) => {
    await app.start("--headless")
    const src = "https://oska-cloud.localhost/api/pictures/any"
    // The void keeps evaluate from handing the image back to the test; setting src is enough to
    // make the page load it.
    await (await app.window.page()).evaluate((src) => void Object.assign(new Image(), { src }), src)
    await expect.poll(() => cloud.arrived()).toContain("GET /api/pictures/any")
  }
)
