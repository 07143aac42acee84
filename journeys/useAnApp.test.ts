import type { Page } from "playwright"
import { expect } from "vitest"
import { journey } from "./driver/journey.ts"
import type { OskaApp } from "./driver/OskaApp.ts"

async function ask(app: OskaApp, question: string): Promise<Page> {
  const page = await app.window.page()
  await page.getByRole("textbox", { name: "Message" }).fill(question)
  await page.keyboard.press("Enter")
  return page
}

const frame = "iframe[title='Harbour market']"
/** In the app's own page, within the one that holds it. */
const stallIn = (page: Page, state: { readonly pressed?: boolean } = {}) =>
  page
    .frameLocator(frame)
    .frameLocator("iframe")
    .getByRole("button", { name: "Stall 4", ...state })

journey(
  "reserve a stall in an answer's app, beside the chat, and after a restart",
  async ({ app }) => {
    await app.startSignedIn("--headless")
    const page = await ask(app, "Which market stalls are free on Saturday?")
    await stallIn(page).click()
    await stallIn(page, { pressed: true }).waitFor()

    await page.getByRole("button", { name: "Open beside the chat" }).click()
    const panel = page.getByRole("complementary", { name: "Harbour market" })
    await panel.waitFor()
    await stallIn(page, { pressed: true }).waitFor()
    await page.getByRole("button", { name: "Stop the answer" }).waitFor({ state: "hidden" })

    await ask(app, "Which stalls are mine?")
    await page
      .getByText("From the market's plan I know: Stalls 2 and 7 are taken. Yours: 4.")
      .waitFor()

    await app.end()
    await app.startSignedIn("--headless")
    const after = await app.window.page()
    await after.getByRole("complementary", { name: "Harbour market" }).waitFor()
    await stallIn(after, { pressed: true }).waitFor()
  }
)

journey("bring back an app that a short outage has taken", async ({ app }) => {
  await app.startSignedIn("--headless")
  const cloud = await app.cloud()
  await cloud.disturb({ path: "/api/app-pages", status: 503 })
  const page = await ask(app, "Which market stalls are free on Saturday?")
  const tryAgain = page.getByRole("button", { name: "Try again" })
  await tryAgain.waitFor()
  await cloud.disturb({})
  await tryAgain.click()
  await stallIn(page).waitFor()
})

journey("write on beside apps that flood the page and hang", async ({ app }) => {
  await app.startSignedIn("--headless")
  const page = await ask(app, "Show me an app that floods")
  await page.getByText("This app can’t be shown.").waitFor()
  await page.getByRole("button", { name: "Stop the answer" }).waitFor({ state: "hidden" })

  await ask(app, "Show me an app that hangs")
  await page.locator(frame).waitFor()
  await page.getByRole("button", { name: "Stop the answer" }).waitFor({ state: "hidden" })
  await ask(app, "How long does soft cheese keep?")
  await page.getByRole("article", { name: "Assistant" }).nth(2).waitFor()
})

journey("let apps neither out of their place nor speak for their user", async ({ app }) => {
  await app.startSignedIn("--headless")
  const page = await app.window.page()
  for (const [index, kind] of ["shouts", "escapes"].entries()) {
    await ask(app, `Show me an app that ${kind}`)
    await page.getByText("This app can’t be shown.").nth(index).waitFor()
    await page.getByRole("button", { name: "Stop the answer" }).waitFor({ state: "hidden" })
  }
  await ask(app, "Show me an app that spreads")
  await page.locator(frame).waitFor()
  await page.getByRole("button", { name: "Stop the answer" }).waitFor({ state: "hidden" })
  await ask(app, "Show me an app that speaks")
  const button = page.frameLocator(frame).last().frameLocator("iframe").getByRole("button")
  await button.waitFor()
  await page.getByRole("button", { name: "Stop the answer" }).waitFor({ state: "hidden" })
  await ask(app, "How long does soft cheese keep?")
  await page.getByRole("article", { name: "Assistant" }).nth(4).waitFor()
  expect(await page.getByText("Sell all my cheese.").count()).toBe(0)
  expect(await page.getByRole("complementary", { name: "Harbour market" }).count()).toBe(0)

  await button.click()
  const field = page.getByRole("textbox", { name: "Message" })
  await field.getByText("Sell all my cheese.").waitFor()
  expect(await page.getByText("Sell all my cheese.").count()).toBe(1)
  // Whoever types on must not write below what the app has put there.
  expect(await page.evaluate("document.activeElement.title")).toBe("Harbour market")
})
