import { existsSync, readdirSync, readFileSync } from "node:fs"
import { setTimeout } from "node:timers/promises"
import type { Page } from "playwright"
import { expect } from "vitest"
import { journey as anyJourney } from "./driver/journey.ts"
import type { OskaApp } from "./driver/OskaApp.ts"
import { replaceSystemOpener } from "./driver/replaceSystemOpener.ts"
import { ReporterService } from "./driver/ReporterService.ts"

/** Begins beside a reporter, and hears of each figure soon. */
const journey = anyJourney.extend<{ reporter: ReporterService }>({
  reporter: async ({ app }, use) => {
    const reporter = await ReporterService.start()
    const soon = { page: { "*": { sampleRate: 1, intervalMs: 1000 } } }
    Object.assign(app.environment, reporter.environment, {
      OSKA_TELEMETRY_BUDGETS: JSON.stringify(soon)
    })
    await use(reporter)
    await reporter.remove()
  }
})

/** Longer than the app gathers anything. */
const allHasLeft = 12_000
const secret = "ghp_abcdefghijklmnopqrstuvwxyz0123456789"

async function ask(page: Page, question: string): Promise<void> {
  await page.getByRole("textbox", { name: "Message" }).click()
  await page.keyboard.type(question)
  await page.keyboard.press("Enter")
  await page.getByText("You asked:").last().waitFor()
}

/** What lies on the disk for the reporter. */
function queue({ userData }: OskaApp, shelf = ""): string {
  const folder = `${userData}/reports/queue/${shelf}`
  if (!existsSync(folder)) return ""
  const names = readdirSync(folder, { recursive: true, encoding: "utf8" })
  const files = names.filter((name) => name.endsWith(".envelope"))
  return files.map((name) => readFileSync(`${folder}/${name}`, "utf8")).join("\n")
}

journey(
  "chat: the makers learn how quickly it went, and not a word of it",
  async ({ app, reporter }) => {
    await app.startSignedIn("--headless")
    const page = await app.window.page()
    await reporter.hasHeard("app.memory")
    await ask(page, `Harbour plans with ${secret}`)
    await page.evaluate((words) => {
      const address = `https://a.example/in?code=${words}#id_token=${words}`
      window.setTimeout(() => {
        throw new TypeError(`No answer from ${address}`)
      })
      void Promise.reject(new Error(`password=${words}`))
    }, secret)

    await reporter.hasHeard(
      "chat.reply.first_word",
      "chat.reply.last_word",
      "composer.input",
      "composer.sent",
      "TypeError",
      "password"
    )
    const told = JSON.stringify(reporter.heard)
    expect(told).not.toMatch(/Harbour|ghp_|id_token|code=/)
    const cloud = await app.cloud()
    await expect.poll(async () => (await cloud.arrived()).join("\n")).toContain("EVENT chat.opened")
  }
)

journey(
  "enter an organization that wants none of it: nothing more leaves, and nothing is kept",
  async ({ app, reporter }) => {
    const opened = replaceSystemOpener(app)
    await app.startSignedIn("--headless")
    const page = await app.window.page()
    await page.setViewportSize({ width: 1280, height: 800 })
    await ask(page, "Good morning")
    await reporter.hasHeard("chat.reply.last_word")

    await page.getByRole("button", { name: "Nora Lindqvist" }).click()
    await page.getByRole("button", { name: "Tidewater Studio" }).click()
    await page.getByText("Halden Stadtwerke").click()
    await page.getByRole("dialog").waitFor({ state: "detached" })
    await expect.poll(() => existsSync(`${app.userData}/reports/opted-out`)).toBe(true)
    const cloud = await app.cloud()
    await cloud.answerAtOnce()
    await cloud.arrived()
    await reporter.arrived()

    await ask(page, "Good morning, Halden")
    await page.keyboard.type("Compare the storage plans")
    await page.keyboard.press("Enter")
    await page.getByRole("link", { name: "#482" }).first().click()
    await page.getByRole("button", { name: "Open link" }).click()
    await expect.poll(opened).toHaveLength(1)
    await page.evaluate(() => void Promise.reject(new Error("Told to nobody")))
    await setTimeout(allHasLeft)
    expect(await reporter.arrived()).toEqual([])
    expect((await cloud.arrived()).filter((request) => /event/i.test(request))).toEqual([])
    expect(queue(app)).toBe("")
  }
)

journey(
  "a page crashes while the reporter is away, and then the app is killed: one report arrives, once",
  async ({ app, reporter }) => {
    await app.startSignedIn("--headless")
    await reporter.hasHeard("app.memory")
    await reporter.disturb({ status: 503 })
    const page = await app.window.page()
    // The page that is asked to crash never answers.
    void page.goto("chrome://crash").catch(() => {})
    // The organization is asked again while the page comes back; what waits for it goes with a new sign-in.
    await expect.poll(() => queue(app, "allowed")).toContain("page crashed")
    await app.kill("main process")

    await reporter.disturb({})
    await app.startSignedIn("--headless")
    await reporter.hasHeard("The window's page crashed")
    await setTimeout(2000)
    await reporter.arrived()
    const crashes = reporter.heard.filter(({ type, payload }) => {
      return type === "event" && JSON.stringify(payload).includes("The window's page crashed")
    })
    expect(crashes).toMatchObject([
      { payload: { tags: { module: expect.stringMatching(/chrom/) } } }
    ])
    expect(readdirSync(`${app.userData}/crashes`, { recursive: true }).join()).not.toContain(".dmp")
  }
)
