import type { Page } from "playwright"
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
  },
  120_000
)

journey(
  "write on beside apps that flood the page and hang",
  async ({ app }) => {
    await app.startSignedIn("--headless")
    const page = await ask(app, "Show me an app that floods")
    await page.getByText("This app can't be shown.").waitFor()
    await page.getByRole("button", { name: "Stop the answer" }).waitFor({ state: "hidden" })

    await ask(app, "Show me an app that hangs")
    await page.locator(frame).waitFor()
    await page.getByRole("button", { name: "Stop the answer" }).waitFor({ state: "hidden" })
    await ask(app, "How long does soft cheese keep?")
    await page.getByRole("article", { name: "Assistant" }).nth(2).waitFor()
  },
  120_000
)
