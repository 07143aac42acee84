/*
 * Leaves half-written messages in one place, goes to another and back, and checks that each place
 * still has its own. `openPage` gives the helpers that both journeys use: `write` adds to the
 * message field and `holds` compares the field and its attached files. The first journey goes
 * between two code sessions, with drafts, a file, a sent message being changed and a waiting one.
 * The second goes between chats and projects.
 */
import type { Locator, Page } from "playwright"
import { expect } from "vitest"
import { chooseFolder } from "./driver/chooseFolder.ts"
import { journey } from "./driver/journey.ts"
import { makeRepository } from "./driver/makeRepository.ts"
import type { OskaApp } from "./driver/OskaApp.ts"

/** Wide enough for the sidebar. */
async function openPage(app: OskaApp) {
  const page = await app.window.page()
  await page.setViewportSize({ width: 1280, height: 860 })
  const field = page.getByRole("textbox", { name: "Message" })
  const files = page.getByRole("list", { name: "Attached files" }).getByRole("listitem")
  return {
    page,
    /** What would be sent from here. */
    holds: async (words: string, fileNames: readonly string[] = []) => {
      // Polled, since the field changes a moment after the place does. trim() is there because an
      // empty editor can give a line break as its text.
      await expect.poll(async () => (await field.innerText()).trim()).toBe(words)
      const shown = await files.allInnerTexts()
      // The first line of an item is the file's name. Without a second argument no file may be
      // attached, so holds("") means a field that is empty altogether.
      expect(shown.map((text) => text.split("\n")[0])).toEqual(fileNames)
    },
    write: async (words: string) => {
      await field.click()
      // Puts the cursor at the end, so that `write` adds to what is there: “For the right” and “
      // alone” become “For the right alone”.
      await page.keyboard.press("Control+End")
      await page.keyboard.type(words)
    },
    field
  }
}

const drop = (field: Locator, name: string): Promise<void> =>
  field.evaluate((element, name) => {
    // Made inside the page, because a File and a DataTransfer of the browser can't be handed over
    // from the test; just the name is.
    const dataTransfer = new DataTransfer()
    dataTransfer.items.add(new File(["One"], name))
    const { x, y } = element.getBoundingClientRect()
    // Five pixels inside the field. The event has to bubble to reach a listener on an element
    // around it.
    const place = { clientX: x + 5, clientY: y + 5, bubbles: true, cancelable: true }
    element.dispatchEvent(new DragEvent("drop", { ...place, dataTransfer }))
  }, name)

const linkTo = (page: Page, name: string): Locator =>
  page.getByRole("navigation").getByRole("link", { name }).first()

journey(
  "go from session to session: what was begun in each stays there",
  { timeout: 120_000 },
  async ({ app }) => {
    const folder = makeRepository(app)
    await app.startSignedIn("--headless")
    const { page, field, holds, write } = await openPage(app)
    const goTo = (name: string) => linkTo(page, name).click()
    // Types without a click, so the field must have the focus when this is called.
    const ask = async (words: string, answer: string) => {
      await page.keyboard.type(words)
      await page.keyboard.press("Enter")
      await page.getByRole("main").getByText(answer).first().waitFor()
    }
    await chooseFolder(page, folder)
    // Its name in the sidebar has each character of it, too.
    const left = "Look at __init__ and _x_ in lib/**/*.ts"
    await ask(left, "I have only looked at the folder")
    await page.keyboard.press("Control+N")
    await page.getByRole("combobox", { name: "Project: Notes" }).waitFor()
    // The question “Allow once” is left open, which keeps this session busy. That is why a message
    // sent to it later has to wait.
    await ask("Print a lot to the right", "Allow once")

    // A draft with a file, and another one.
    await write("For the right")
    await drop(field, "right.txt")
    await holds("For the right", ["right.txt"])
    await goTo(left)
    // Neither the words nor the file of the other session may show here.
    await holds("")
    await write("For the left")
    await goTo("Print a lot to the right")
    await holds("For the right", ["right.txt"])
    await goTo(left)
    await holds("For the left")

    // A message that was taken back.
    await page.getByRole("article", { name: "Your message" }).hover()
    await page.getByRole("button", { name: "Change and send again" }).click()
    // The sent message takes the place of the draft “For the left”, which is kept aside and comes
    // back when the change is given up.
    await holds(left)
    await write(", once more")
    await goTo("Print a lot to the right")
    await holds("For the right", ["right.txt"])

    // A message that waits, and is being changed.
    await page.keyboard.press("Enter")
    const waiting = page.getByRole("region", { name: "Waiting messages" })
    await waiting.getByRole("button", { name: "Change" }).click()
    await holds("For the right")
    await write(" alone")
    await goTo(left)
    // The unfinished change of a sent message has outlived the visit to the other session, too.
    await holds(`${left}, once more`)
    await page.getByText("Sending this replaces all that came after it.").waitFor()
    await page.getByRole("button", { name: "Leave it as it was" }).click()
    await holds("For the left")

    await goTo("Print a lot to the right")
    await holds("For the right alone")
    await page.keyboard.press("Enter")
    await waiting.getByText("For the right alone").waitFor()
    // The changed message has replaced the waiting one; had it been added, there would be two.
    expect(await waiting.getByRole("listitem").count()).toBe(1)
    await holds("")
    await goTo(left)
    await holds("For the left")
  }
)

journey("go from chat to chat, and from project to project", async ({ app }) => {
  await app.startSignedIn("--headless")
  const cloud = await app.cloud()
  await cloud.answerAtOnce()
  const { page, field, holds, write } = await openPage(app)
  // Two rounds are needed. In the first each field has to be empty before it is written to, so a
  // draft carried over from the place before shows at once. In the second each place has to give
  // back its own words.
  const goBetween = async (places: readonly string[]) => {
    for (const place of places) {
      await linkTo(page, place).click()
      await holds("")
      await write(`For ${place}`)
    }
    for (const place of places) {
      await linkTo(page, place).click()
      await holds(`For ${place}`)
    }
  }
  const chats = ["First of all", "After that"]
  for (const chat of chats) {
    await page.keyboard.press("Control+N")
    await field.fill(chat)
    await field.press("Enter")
    // The chat has to be in the sidebar before the next one is begun, as its link is used below.
    await linkTo(page, chat).waitFor()
  }
  await goBetween([...chats, "Spring catalogue", "The new shop"])
  // The same check for the places under the other tab.
  await page.getByRole("tab", { name: "Code" }).click()
  await goBetween(["Web shop", "Cold room"])
})
