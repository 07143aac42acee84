/*
 * Uses the browser beside a chat with websites that the test serves itself. A website's page is
 * not searched with locators: clickPage presses at a place inside its area, and the result is read
 * from the tab's name, which follows the page's title, or from the address field. The heights in
 * the websites' styles and in the clicks therefore belong together. The journeys that expect pages
 * back after a restart need a key ring, put into the environment before the first start.
 */
import { readdirSync } from "node:fs"
import { join } from "node:path"
import type { Page } from "playwright"
import { expect } from "vitest"
import { journey } from "./driver/journey.ts"
import { KeyRing } from "./driver/KeyRing.ts"
import type { OskaApp } from "./driver/OskaApp.ts"
import { Website, type AnswerVisitor } from "./driver/Website.ts"

async function openPage(app: OskaApp): Promise<Page> {
  const page = await app.window.page()
  await page.setViewportSize({ width: 1280, height: 860 })
  return page
}

const address = (page: Page) => page.getByRole("textbox", { name: "Address or search" })
/**
 * Exact, as "/" would otherwise also match "/window" and every other path.
 */
const tab = (page: Page, name: string) => page.getByRole("tab", { name, exact: true })

async function goTo(page: Page, url: string): Promise<void> {
  await address(page).fill(url)
  await page.keyboard.press("Enter")
}

async function openBrowser(page: Page, url: string): Promise<void> {
  await page.getByRole("button", { name: "Browser", exact: true }).click()
  await goTo(page, url)
}

/** By where it is on the website's page. */
async function clickPage(page: Page, x: number, y: number): Promise<void> {
  // The area is measured at each click, since the panel may have moved. Without a visible area
  // there is no box, and the click fails.
  const place = (await page.getByRole("group", { name: "Web page" }).boundingBox())!
  await page.mouse.click(place.x + x, place.y + y)
}

/**
 * Controls begin at 0, 60, 120 and 180 pixels and are 200 wide, so the clicks at x 50 and y 10, 70
 * or 130 land ten pixels below the upper edge of theirs.
 */
const place = (top: number) => `position: absolute; left: 0; top: ${top}px; width: 200px`

const shop: AnswerVisitor = ({ pathname, searchParams }, { headers }) => {
  if (pathname === "/in") {
    const name = searchParams.get("name") ?? ""
    // The age lets the cookie outlive the browser's session, which the restart depends on.
    // Encoding keeps the header plain: "日本" becomes "%E6%97%A5%E6%9C%AC".
    const cookie = `name=${encodeURIComponent(name)}; max-age=9999`
    return { title: `In: ${name}`, body: "", headers: { "set-cookie": cookie } }
  }
  // Every path but "/in" greets by the cookie: "name=Edam" gives "Hello Edam", and no cookie gives
  // "Hello nobody".
  const name = decodeURIComponent(/name=([^;]*)/.exec(headers.cookie ?? "")?.[1] ?? "nobody")
  return {
    title: `Hello ${name}`,
    body: `<form action="/in"><input name="name" style="${place(0)}"></form>
      <select style="${place(60)}" onchange="document.title = value"><option>Brie<option>Gouda</select>
      <button style="${place(120)}" onclick="navigator.clipboard.writeText('two cheeses')">Copy</button>
      <p style="${place(180)}">rind and rind</p>`
  }
}

journey.skipIf(!KeyRing.isAvailable)(
  "browse beside a new chat: type, choose, find, copy, go back, ask, and stay signed in over a restart",
  async ({ app }) => {
    const [website, keyRing] = [await Website.open(shop), await KeyRing.start()]
    Object.assign(app.environment, keyRing.environment)
    await app.startSignedIn("--headless")
    const page = await openPage(app)
    await openBrowser(page, website.address)
    await tab(page, "Hello nobody").waitFor()

    await clickPage(page, 50, 70)
    // Brie is chosen at first, so one step down is Gouda, and the change handler writes it into
    // the title.
    await page.keyboard.press("ArrowDown")
    await page.keyboard.press("Enter")
    await tab(page, "Gouda").waitFor()
    await clickPage(page, 50, 130)
    const clipboard = () => page.evaluate(() => navigator.clipboard.readText())
    await expect.poll(clipboard).toBe("two cheeses")
    await page.keyboard.press("Control+F")
    await page.getByRole("textbox", { name: "Find in page" }).fill("rind")
    // The text "rind and rind" holds the word twice, and the first place is the current one.
    await page.getByText("1/2").waitFor()
    await page.keyboard.press("Escape")
    // Nothing stands at this height. The click only gives the page the focus, so that the next key
    // enlarges the page.
    await clickPage(page, 50, 300)
    await page.keyboard.press("Control+=")
    await page.getByRole("button", { name: "More" }).last().click()
    // The item's name proves that the page was enlarged to 110%. Choosing it also makes the
    // heights used by the later clicks right again.
    await page.getByRole("menuitem", { name: "Actual size (110%)" }).click()

    await clickPage(page, 50, 10)
    // Pressing keys cannot compose text as an input method does, so this goes through the
    // browser's own protocol. The inserted text has to replace the composed one: the title must
    // show "日本" with no kana left.
    const keyboard = await page.context().newCDPSession(page)
    const composition = { text: "にほ", selectionStart: 2, selectionEnd: 2 }
    await keyboard.send("Input.imeSetComposition", composition)
    await keyboard.send("Input.insertText", { text: "日本" })
    await page.keyboard.press("Enter")
    await tab(page, "In: 日本").waitFor()
    await page.keyboard.press("Alt+ArrowLeft")
    await expect.poll(() => address(page).inputValue()).toBe(website.address)

    await clickPage(page, 50, 10)
    // Whatever going back has left in the field is replaced, not added to.
    await page.keyboard.press("Control+A")
    await page.keyboard.type("Edam")
    await page.getByRole("textbox", { name: "Message" }).fill("Which cheese is this?")
    await page.keyboard.press("Enter")
    // The page stays beside the new chat, with what was typed into it.
    await expect.poll(() => app.window.path()).not.toBe("/work")
    await clickPage(page, 50, 10)
    await page.keyboard.press("Enter")
    await tab(page, "In: Edam").waitFor()

    await app.end()
    // Started without signing in: the sign-in has to come from what was kept.
    await app.start("--headless")
    const later = await openPage(app)
    await tab(later, "In: Edam").waitFor()
    await goTo(later, website.address)
    // This address carries no name, so the greeting can come only from the cookie kept over the
    // restart.
    await tab(later, "Hello Edam").waitFor()
    await app.end()
    await keyRing.stop()
    website.close()
  }
)

journey.skipIf(!KeyRing.isAvailable)(
  "have the app killed with five tabs open: each finds its page again",
  async ({ app }) => {
    const website = await Website.open(({ pathname }) => ({ title: pathname, body: "" }))
    const keyRing = await KeyRing.start()
    Object.assign(app.environment, keyRing.environment)
    await app.startSignedIn("--headless")
    const page = await openPage(app)
    await page.getByRole("link", { name: "Letters to the council" }).click()
    await page.getByText("Dear members of the council").waitFor()
    await openBrowser(page, `${website.address}0`)
    await tab(page, "/0").waitFor()
    for (const name of ["1", "2", "3", "4"]) {
      await address(page).fill(website.address + name)
      // With Alt the address opens in a new tab, so these four are added to the first one.
      await page.keyboard.press("Alt+Enter")
      await tab(page, `/${name}`).waitFor()
    }
    // Killed and not ended, the app has no chance to save on its way out; what comes back must
    // have been kept before.
    await app.kill("main process")

    await app.start("--headless")
    const later = await openPage(app)
    // The last tab, the first and one between are opened, in an order unlike the one they were
    // made in.
    for (const name of ["4", "0", "2"]) {
      await tab(later, `/${name}`).click()
      // A tab's name could be there without its page, so the address is compared as well.
      await expect.poll(() => address(later).inputValue()).toBe(website.address + name)
    }
    await app.end()
    await keyRing.stop()
    website.close()
  }
)

/**
 * Three paths make trouble by script: a hundred windows at once, a download every 20 milliseconds
 * that nobody asked for, and a loop without end that begins after the page has loaded. A path
 * ending in ".csv" is sent as a file named without its slash, and any other path, "/" among them,
 * shows the link to one.
 */
const trouble: AnswerVisitor = ({ pathname }) => ({
  title: pathname,
  headers: pathname.endsWith(".csv")
    ? { "content-disposition": `attachment; filename=${pathname.slice(1)}` }
    : {},
  body:
    {
      "/windows": `<script>for (let i = 0; i < 100; i++) open("/window")</script>`,
      "/downloads": `<script>setInterval(() => (location.href = "/unasked.csv"), 20)</script>`,
      "/hangs": "<script>onload = () => setTimeout(() => { for (;;); }, 100)</script>"
    }[pathname] ?? `<a href="/tides.csv" style="${place(0)}">Tides</a>`
})

journey(
  "open websites that make trouble: the browser beside the chat stays usable",
  async ({ app }) => {
    const website = await Website.open(trouble)
    await app.startSignedIn("--headless")
    const page = await openPage(app)
    await openBrowser(page, `${website.address}windows`)
    // Waiting fails when several elements match, so of the hundred windows asked for only one may
    // stand there as a tab.
    await tab(page, "/window").waitFor()

    await goTo(page, `${website.address}downloads`)
    await page.getByText("“unasked.csv” was not saved").waitFor()
    // That page goes on, out of sight. What its user does elsewhere is no leave for it.
    await address(page).fill(`${website.address}hangs`)
    // Opened in a new tab, which leaves the downloading page running behind it.
    await page.keyboard.press("Alt+Enter")
    await page.getByText("This page doesn’t answer").waitFor()
    // The address field has to lead away from a page that no longer answers.
    await goTo(page, website.address)
    await tab(page, "/").waitFor()
    expect(await address(page).count()).toBe(1)

    // The other page still tries: the browser has a hidden file for it until it is refused.
    const saved = () =>
      readdirSync(join(app.userData, "../..", "Downloads")).filter((name) => !name.startsWith("."))
    // The click lands on the link at the top. This download was asked for by hand and so is saved,
    // unlike those of the script.
    await clickPage(page, 10, 10)
    await page.getByText("“tides.csv” is in your downloads.").waitFor()
    expect(saved()).toEqual(["tides.csv"])

    // With the focus in the message box, the same key searches the chat and not the website.
    await page.getByRole("textbox", { name: "Message" }).click()
    await page.keyboard.press("Control+F")
    await page.keyboard.type("Power failure")
    await page.getByText("2/2").waitFor()
    await page.keyboard.press("Escape")
    // Nothing is clicked after Escape, so the word arrives only if the focus has gone back to the
    // message box.
    await page.keyboard.type("Where")
    await page.getByRole("textbox", { name: "Message" }).getByText("Where").waitFor()

    await page.reload()
    await page.getByRole("textbox", { name: "Message" }).waitFor()
    // The panel has gone, and no website may lie over what is there instead.
    const isFree = "document.elementFromPoint(1200, 500)?.closest('#root') != null"
    // The point lies near the right edge of the window, 1280 pixels wide. Polled, as the website's
    // page may vanish a little after the reload.
    await expect.poll(() => page.evaluate(isFree)).toBe(true)
    website.close()
  }
)
