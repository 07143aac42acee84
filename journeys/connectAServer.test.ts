/*
 * Each journey runs its own server behind a sign-in door, adds it to the app by address and goes
 * through the sign-in as a browser would. The replaced opener collects the addresses the app wants
 * opened, and opened() lists them in order. The test fetches such an address, takes the app link
 * out of the page and hands it to the app as the argument of a further start.
 */
import { expect } from "vitest"
import { signInDoor } from "../stand-ins/cloud/connectors/fixtures/signInDoor.ts"
import { startServer } from "../stand-ins/cloud/connectors/fixtures/startServer.ts"
import { journey } from "./driver/journey.ts"
import type { OskaApp } from "./driver/OskaApp.ts"
import { press } from "./driver/press.ts"
import { replaceSystemOpener } from "./driver/replaceSystemOpener.ts"

async function openConnectors(app: OskaApp) {
  const page = await app.window.page()
  await page.getByRole("button", { name: "Tools", exact: true }).click()
  await page.getByRole("button", { name: "Connectors" }).click()
  return page
}

/** Up to where its sign-in begins, in the browser. */
async function addTides(app: OskaApp, address: string) {
  const page = await openConnectors(app)
  await page.getByRole("button", { name: "Add a connector" }).click()
  const dialog = page.getByRole("dialog")
  await dialog.getByLabel("Address").fill(address)
  await dialog.getByLabel("Name").fill("Tides")
  await dialog.getByRole("button", { name: "Add", exact: true }).click()
  await dialog.getByText("Go on in your browser.").waitFor()
  return { page, dialog }
}

/** Goes through a page in the browser. Gives the link by which it leads back into the app. */
async function visit(address: string): Promise<string> {
  // The address stands in HTML, so its ampersands are escaped: href="wendle:a?b=1&amp;c=2" gives
  // wendle:a?b=1&c=2. A page without such a link gives an empty string, not an error.
  const text = await (await fetch(address)).text()
  return /href="(wendle:[^"]*)"/.exec(text)?.[1]?.replaceAll("&amp;", "&") ?? ""
}

journey(
  "add a server by its address, sign in to it in the browser, and have it after a restart",
  async ({ app }) => {
    const { door, visit: visitor } = signInDoor()
    // The server is disposed of when the function is left, also by a failed expectation.
    await using server = await startServer(door)
    const opened = replaceSystemOpener(app)
    await app.startSignedIn("--headless")
    const { page, dialog } = await addTides(app, server.url)

    // Refused at first.
    visitor.refuses = true
    await expect.poll(() => opened().length).toBe(1)
    // Polling for the first address comes before this, because opened()[0] is undefined until the
    // app has asked for a browser.
    const refusal = await visit(opened()[0]!)
    // What any website could claim meanwhile.
    await app.startAndEnd("--headless", refusal.replace(/error=[^&]*/, "success=true"))
    // The altered link came first and differs only in its error part. The dialog must still be
    // waiting for this one, or the message about the failure wouldn't show.
    await app.startAndEnd("--headless", refusal)
    await dialog.getByText("The sign-in did not work").waitFor()

    visitor.refuses = false
    await dialog.getByRole("button", { name: "Sign in" }).click()
    // The first address stays in the list, so the second attempt is the one at index 1.
    await expect.poll(() => opened().length).toBe(2)
    await app.startAndEnd("--headless", await visit(opened()[1]!))
    await page.getByText("The connector is connected").waitFor()
    await dialog.waitFor({ state: "detached" })

    // After a full end, the connector can only come from what was kept, not from memory.
    await app.end()
    await app.startSignedIn("--headless")
    const later = await openConnectors(app)
    await later.getByRole("button", { name: "Tides", exact: true }).waitFor()
  }
)

journey(
  "have a question answered by a server, and sign in to it again where it is asked",
  async ({ app }) => {
    const { door, visit: visitor } = signInDoor()
    // Its tool doesn't say that it only reads.
    await using server = await startServer(door, {})
    const opened = replaceSystemOpener(app)
    await app.startSignedIn("--headless")
    const { page } = await addTides(app, server.url)
    const signIn = async (count: number): Promise<void> => {
      await expect.poll(() => opened().length).toBe(count)
      // The count has just been reached, so the last address belongs to the sign-in that was asked
      // for now.
      await app.startAndEnd("--headless", await visit(opened().at(-1)!))
    }
    await signIn(1)
    await page.getByText("The connector is connected").waitFor()

    await app.startAndEnd("--headless", "wendle://chat")
    const ask = async (): Promise<void> => {
      await page.getByRole("textbox", { name: "Message" }).fill("When is high tide?")
      await page.keyboard.press("Enter")
    }
    await ask()
    await page.getByRole("region", { name: /Tide/ }).waitFor()
    // The app is asking for permission at this point, and the tool must not have run yet.
    expect(server.calls()).toBe(0)
    await press(page.getByRole("button", { name: /^Allow once/ }))
    const answers = page.getByRole("blockquote").getByText("High at noon")
    await answers.waitFor()
    // The first answer has to be over before the sign-in is taken away, or the change would fall
    // into the middle of it.
    await page.getByRole("button", { name: "Stop the answer" }).waitFor({ state: "hidden" })

    // With both of these, the next question leads to the button for connecting again instead of
    // straight to the permission.
    visitor.valid.clear()
    visitor.renews = false
    await ask()
    await press(page.getByRole("button", { name: "Connect Tides" }))
    await signIn(2)
    await press(page.getByRole("button", { name: /^Allow once/ }))
    // The first quoted answer stays on the page, so the second one makes two.
    await expect.poll(() => answers.count()).toBe(2)
  }
)
