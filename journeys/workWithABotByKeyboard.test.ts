/*
 * Goes through moving a document and a sign-in in the bot's browser without one press of the mouse
 * after the bot is open. `goTo` presses a key until `hasFocus` says that the wanted element is
 * reached, so a place that the keyboard can't get to fails the journey. Where the app should move
 * the focus itself, `hasFocus` is asked directly.
 */
import type { Locator, Page } from "playwright"
import { expect } from "vitest"
import { journey } from "./driver/journey.ts"
import { openBot } from "./driver/openBot.ts"

/**
 * While the focus is inside a frame, activeElement of the outer page is the iframe element, so
 * this works for the bot's browser too.
 */
const hasFocus = (place: Locator): Promise<boolean> =>
  place.evaluate((element) => element === document.activeElement)

/** Presses a key until it has led there. */
async function goTo(page: Page, place: Locator, key = "Tab"): Promise<void> {
  await place.waitFor()
  // The focus is looked at before a key is pressed, so a place that has it already costs no press.
  // The limit ends a key that goes round in a circle.
  for (let count = 0; count < 30; count++) {
    if (await hasFocus(place)) return
    await page.keyboard.press(key)
  }
  throw new Error(`${key} doesn't lead to ${String(place)}`)
}

journey("find and move a document, and sign in for a bot, by keyboard alone", async ({ app }) => {
  await app.startSignedIn("--headless")
  const page = await app.window.page()
  await openBot(page)
  const { keyboard } = page
  await goTo(page, page.getByRole("button", { name: "New tab" }).first())
  await keyboard.press("Enter")
  // No key leads there: the new tab has to put the focus into its box.
  await expect.poll(() => hasFocus(page.getByRole("combobox"))).toBe(true)
  await keyboard.type("Documents")
  await page.getByRole("option", { name: "Documents" }).waitFor()
  await keyboard.press("Enter")
  const list = page.getByRole("tabpanel", { name: "Documents" })
  await goTo(page, list.getByRole("searchbox", { name: "Search documents" }))
  await keyboard.type("notes")
  const notes = list.getByTitle("notes.txt", { exact: true })
  await goTo(page, notes, "ArrowDown")
  // The usual keys for a context menu, which otherwise needs the right mouse button.
  await keyboard.press("Shift+F10")
  await goTo(page, page.getByRole("menuitem", { name: "Move to" }), "ArrowDown")
  await keyboard.press("ArrowRight")
  await goTo(page, page.getByRole("menuitem", { name: "Documents › reports", exact: true }))
  await keyboard.press("Enter")
  await list.getByText("Moved.").waitFor()
  // The menu is gone, and the focus has to be back on the document, or the way by keyboard would
  // begin anew.
  expect(await hasFocus(notes)).toBe(true)

  await goTo(page, page.getByRole("textbox", { name: "Message" }), "Shift+Tab")
  await keyboard.type("Sign in to the market")
  await keyboard.press("Enter")
  await goTo(page, page.getByRole("button", { name: "Show the browser" }), "Shift+Tab")
  await keyboard.press("Enter")
  const browser = page.locator("iframe[title=Browser]")
  await browser.contentFrame().getByText("Password").waitFor()
  // It is the next thing behind the button that has led there.
  await keyboard.press("Tab")
  expect(await hasFocus(page.getByRole("button", { name: "Take over" }))).toBe(true)
  await keyboard.press("Enter")
  await page.getByText("You drive").waitFor()
  // What is typed goes to the bot's browser from here; “nora” has to appear inside the frame.
  await goTo(page, browser)
  await keyboard.type("nora")
  await browser.contentFrame().getByText("nora").waitFor()
  // Comes before the way to “Give back”, as the keys still belong to the frame.
  await keyboard.press("Shift+Escape")
  await goTo(page, page.getByRole("button", { name: "Give back" }))
  await keyboard.press("Enter")
  await page.getByText("You drive").waitFor({ state: "detached" })
})
