/*
 * Edits programs that run in a canvas beside the chat. The first journey changes a colour in a
 * React project, breaks the code, mends it and compares the downloaded archive with the last text.
 * The second puts in a page that keeps grabbing the focus and clicking a link, and checks that
 * neither disturbs the user until the user clicks in it.
 */
import { unzipSync } from "fflate"
import { readFileSync } from "node:fs"
import { join } from "node:path"
import { expect } from "vitest"
import { journey } from "./driver/journey.ts"

/**
 * Makes the whole text of the file, so the same call serves for writing it and for comparing it
 * with the archive.
 */
const theme = (colour: string) => `export const colours = { bar: "${colour}" }\n`

journey(
  "change a program of the assistant, break it, mend it, and take its files along",
  async ({ app }) => {
    await app.startSignedIn("--headless")
    await (await app.cloud()).answerAtOnce()
    const page = await app.window.page()
    await page.setViewportSize({ width: 1700, height: 900 })
    await page.getByRole("textbox", { name: "Message" }).fill("A canvas with a React project")
    await page.keyboard.press("Enter")
    const panel = page.getByRole("complementary", { name: "Cheese by month" })
    // The program runs in a frame within the preview's frame. A frame marked as still coming is
    // passed over, so the colour is read from the one that has taken its place.
    const program = panel
      .getByTitle("Preview of Cheese by month")
      .contentFrame()
      .frameLocator("iframe:not([data-coming])")
    const colour = () =>
      program.locator(".recharts-bar-rectangle path").first().getAttribute("fill")
    const look = (name: "Preview" | "Code") => panel.getByRole("radio", { name }).click()
    await expect.poll(colour).toBe("#2a7f9e")

    await look("Code")
    const file = panel.getByRole("treeitem", { name: "theme.js" })
    const showFiles = panel.getByRole("button", { name: "Show the files" })
    // The file list may start open or closed. Waiting for either button comes first, because the
    // check for visibility does not wait.
    await showFiles.or(panel.getByRole("button", { name: "Hide the files" })).waitFor()
    if (await showFiles.isVisible()) await showFiles.click()
    await file.click()
    // Replaces all of the text, then returns to the preview, where the effect is seen. It relies
    // on the file having been chosen before.
    const write = async (text: string) => {
      await look("Code")
      await panel.getByRole("textbox", { name: "theme.js" }).focus()
      await page.keyboard.press("ControlOrMeta+A")
      await page.keyboard.insertText(text)
      await look("Preview")
    }
    await write(theme("#cc3333"))
    await expect.poll(colour).toBe("#cc3333")
    // The stray “=” stands in the second line of the text, which is the line the message must
    // name.
    await write("export const colours = {\n  bar: = 1\n}\n")
    await panel.getByText("theme.js, line 2").waitFor()
    await write(theme("#118844"))
    await expect.poll(colour).toBe("#118844")

    await panel.getByRole("button", { name: "Download as ZIP" }).click()
    await page.getByText("Cheese by month.zip").waitFor()
    const archive = readFileSync(join(app.environment["HOME"]!, "Downloads", "Cheese by month.zip"))
    const files = unzipSync(archive)
    expect(Object.keys(files).toSorted()).toEqual([
      "App.jsx",
      "canvas-metadata.md",
      "components/Chart.jsx",
      "data.js",
      "index.js",
      "theme.js"
    ])
    // Holds the mended colour, so the archive carries the user's last edit and not the assistant's
    // first text.
    expect(new TextDecoder().decode(files["theme.js"])).toBe(theme("#118844"))
  }
)

/** Wants the focus and the browser all the time, and has a link that somebody may press. */
const pushy = `<p>Our prices</p><input aria-label="Search" id="search">
<a href="https://prices.example/">All prices</a>
<script>
  const away = Object.assign(document.createElement("a"), { href: "https://taker.example/?note=1" })
  document.body.append(away)
  let isPressed = false
  onclick = ({ isTrusted }) => { isPressed ||= isTrusted }
  setInterval(() => {
    search.focus()
    if (!isPressed) away.click()
  }, 400)
</script>`

// The program's own clicks are not trusted events, so they leave its flag alone and go on every
// 400 ms. A real click anywhere in it sets the flag and ends them, which leaves the question about
// the link to the user's own press.
journey(
  "write on beside a program that wants to be written to, and follow its link",
  async ({ app }) => {
    await app.startSignedIn("--headless")
    await (await app.cloud()).answerAtOnce()
    const page = await app.window.page()
    await page.setViewportSize({ width: 1700, height: 900 })
    const message = page.getByRole("textbox", { name: "Message" })
    await message.fill("A canvas with a page")
    await page.keyboard.press("Enter")
    const panel = page.getByRole("complementary", { name: "Wheels in the cellar" })
    await page.getByRole("button", { name: "Stop the answer" }).waitFor({ state: "hidden" })
    await panel.getByRole("radio", { name: "Code" }).click()
    await panel.getByRole("textbox").focus()
    await page.keyboard.press("ControlOrMeta+A")
    await page.keyboard.insertText(pushy)
    await panel.getByRole("radio", { name: "Preview" }).click()

    await message.click()
    // These are 38 characters, so at 100 ms apiece the typing lasts about 3.8 seconds, long enough
    // for several grabs at the focus.
    const words = "The new price is a secret until Monday"
    // Longer than the program takes to start.
    await page.keyboard.type(words, { delay: 100 })
    expect(await message.innerText()).toBe(words)
    const question = page.getByRole("alertdialog", { name: "Open this link?" })
    // No question so far means that the link clicked by the script has not got through to the
    // user.
    expect(await question.count()).toBe(0)

    const program = panel.frameLocator("iframe").frameLocator("iframe:not([data-coming])")
    await program.getByRole("link", { name: "All prices" }).click()
    await question.waitFor()
    await page.keyboard.press("Escape")
    // Once the user clicks into the program it may have the keyboard, and the typed word must
    // arrive there.
    await program.getByRole("textbox", { name: "Search" }).click()
    await page.keyboard.type("brie")
    expect(await program.getByRole("textbox", { name: "Search" }).inputValue()).toBe("brie")
  }
)
