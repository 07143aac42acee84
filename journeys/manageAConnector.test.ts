import { expect } from "vitest"
import { startServer } from "../stand-ins/cloud/connectors/fixtures/startServer.ts"
import { journey } from "./driver/journey.ts"
import type { OskaApp } from "./driver/OskaApp.ts"

async function openTools(app: OskaApp) {
  await app.startAndEnd("--headless", "wendle://connections/tides")
  const page = await app.window.page()
  await page.getByRole("tab", { name: "Tools" }).click()
  return page.getByRole("region", { name: "Tools" }).getByRole("switch")
}

journey(
  "have a connector ask first, connect it again, and use it in new chats",
  async ({ app }) => {
    await using server = await startServer()
    await app.startSignedIn("--headless")
    const page = await app.window.page()
    await page.getByRole("button", { name: "Tools", exact: true }).click()
    await page.getByRole("button", { name: "Connectors" }).click()
    await page.getByRole("button", { name: "Add a connector" }).click()
    const dialog = page.getByRole("dialog")
    await dialog.getByLabel("Address").fill(server.url)
    await dialog.getByLabel("Name").fill("Tides")
    await dialog.getByRole("button", { name: "Add", exact: true }).click()
    await page.getByText("The connector is connected").waitFor()

    const mayAlways = await openTools(app)
    // It only reads.
    expect(await mayAlways.isChecked()).toBe(true)
    await mayAlways.click()
    await page.getByText("Saved", { exact: true }).waitFor()

    await page.getByRole("button", { name: "More actions" }).click()
    await page.getByRole("menuitem", { name: "Disconnect" }).click()
    await page.getByRole("alertdialog").getByRole("button", { name: "Disconnect" }).click()
    await page.getByText("Not connected").first().waitFor()
    await page.getByRole("button", { name: "Connect", exact: true }).first().click()
    await page.getByRole("button", { name: "Start a chat" }).click()
    await page.getByRole("list", { name: "Connectors" }).getByTitle("Tides").waitFor()

    await app.end()
    await app.startSignedIn("--headless")
    expect(await (await openTools(app)).isChecked()).toBe(false)
    await app.startAndEnd("--headless", "wendle://chat")
    // New chats have what the user has connected.
    const later = await app.window.page()
    await later.getByRole("list", { name: "Connectors" }).getByTitle("Tides").waitFor()
  }
)
