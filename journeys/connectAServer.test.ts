import { expect } from "vitest"
import { signInDoor } from "../stand-ins/cloud/connectors/fixtures/signInDoor.ts"
import { startServer } from "../stand-ins/cloud/connectors/fixtures/startServer.ts"
import { journey } from "./driver/journey.ts"
import type { OskaApp } from "./driver/OskaApp.ts"
import { replaceSystemOpener } from "./driver/replaceSystemOpener.ts"

async function openConnectors(app: OskaApp) {
  const page = await app.window.page()
  await page.getByRole("button", { name: "Tools", exact: true }).click()
  await page.getByRole("button", { name: "Connectors" }).click()
  return page
}

/** Goes through a page in the browser. Gives the link by which it leads back into the app. */
async function visit(address: string): Promise<string> {
  const text = await (await fetch(address)).text()
  return /href="(wendle:[^"]*)"/.exec(text)?.[1]?.replaceAll("&amp;", "&") ?? ""
}

journey(
  "add a server by its address, sign in to it in the browser, and have it after a restart",
  async ({ app }) => {
    const { door, visit: visitor } = signInDoor()
    await using server = await startServer(door)
    const opened = replaceSystemOpener(app)
    await app.startSignedIn("--headless")
    const page = await openConnectors(app)
    await page.getByRole("button", { name: "Add a connector" }).click()
    const dialog = page.getByRole("dialog")
    await dialog.getByLabel("Address").fill(server.url)
    await dialog.getByLabel("Name").fill("Tides")
    await dialog.getByRole("button", { name: "Add", exact: true }).click()
    await dialog.getByText("Go on in your browser.").waitFor()

    // Refused at first.
    visitor.refuses = true
    await expect.poll(() => opened().length).toBe(1)
    const refusal = await visit(opened()[0]!)
    // What any website could claim meanwhile.
    await app.startAndEnd("--headless", refusal.replace(/error=[^&]*/, "success=true"))
    await app.startAndEnd("--headless", refusal)
    await dialog.getByText("The sign-in did not work").waitFor()

    visitor.refuses = false
    await dialog.getByRole("button", { name: "Sign in" }).click()
    await expect.poll(() => opened().length).toBe(2)
    await app.startAndEnd("--headless", await visit(opened()[1]!))
    await page.getByText("The connector is connected").waitFor()
    await dialog.waitFor({ state: "detached" })

    await app.end()
    await app.startSignedIn("--headless")
    const later = await openConnectors(app)
    await later.getByRole("button", { name: "Tides", exact: true }).waitFor()
  },
  120_000
)
