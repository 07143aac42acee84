/*
 * Follows a plugin through two accounts: an upload that is refused, one that is accepted, a look
 * at one of its parts, sharing it with a colleague, and its use in that colleague's chat. The
 * order matters, since the second account can find only what the first has shared before signing
 * out. The same page serves both accounts.
 */
import type { Page } from "playwright"
import { expect } from "vitest"
import { zipPlugin } from "../stand-ins/cloud/plugins/fixtures/zipPlugin.ts"
import { journey } from "./driver/journey.ts"
import { openAccountPage } from "./driver/openAccountPage.ts"

const upload = (page: Page, name: string, buffer: Buffer) =>
  page.locator("input[accept*='.zip']").setInputFiles({ name, mimeType: "application/zip", buffer })

journey(
  "add a plugin, share it, and use it in a question from the other account",
  async ({ app }) => {
    await app.startSignedIn("--headless")
    const page = await openAccountPage(app, "Plugins")
    // With null for plugin.json the archive is refused, and the notice names the file. It is
    // dismissed before the good archive follows.
    await upload(page, "notes.zip", Buffer.from(zipPlugin({ "plugin.json": null })))
    await page.getByText("“notes.zip” wasn’t added").waitFor()
    await page.getByRole("button", { name: "Dismiss" }).click()
    await upload(page, "letters.zip", Buffer.from(zipPlugin()))
    await page.getByRole("link", { name: "Harbour letters" }).click()

    await page.getByRole("link", { name: "mooring" }).click()
    await page.getByRole("heading", { name: "Mooring", exact: true }).waitFor()
    await page.getByRole("link", { name: "Harbour letters" }).click()

    await page.getByRole("button", { name: "Share", exact: true }).click()
    await page.getByRole("button", { name: "Add people and groups" }).click()
    await page.getByRole("checkbox", { name: "Idris Okafor" }).click()
    // The page has a button of the same name, so the search is narrowed to the dialog.
    await page.getByRole("dialog").getByRole("button", { name: "Share", exact: true }).click()
    await page.getByRole("dialog").getByText("Idris Okafor").waitFor()
    await page.keyboard.press("Escape")
    await page.getByText("Shared with 1 other").waitFor()

    await app.signOut()
    await (await app.signInScreen()).signInAsColleague()
    await openAccountPage(app, "Plugins")
    await page.getByRole("region", { name: "Shared with you" }).getByText("Harbour letters").click()
    await page.getByText("Made by Nora Lindqvist").waitFor()
    // count() does not wait. The line about the maker was waited for first, so the plugin's page
    // is drawn by now, and the missing button is no matter of timing.
    expect(await page.getByRole("button", { name: "Share", exact: true }).count()).toBe(0)

    await page.getByRole("button", { name: "New chat" }).click()
    const composer = page.getByRole("textbox", { name: "Message" })
    await composer.click()
    // Typed key by key into the focused field; the beginning of the name is enough for the plugin
    // to be offered.
    await page.keyboard.type("/harbour let")
    await page.getByRole("option", { name: /Harbour letters/ }).click()
    await page.keyboard.type("Write to them")
    await page.keyboard.press("Enter")
    const answer = page.getByRole("article", { name: "Assistant" }).last()
    await answer.getByText("Read the plugin Harbour letters").waitFor()
  },
  90_000
)
