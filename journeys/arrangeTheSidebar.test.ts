/*
 * Drives the chat list in a real window: one journey rearranges chats and sections and expects the
 * same arrangement after a restart, the other leaves a chat while its answer is being written.
 * Both work through openSidebar, whose locators belong to the page of the current start, so it has
 * to be called again once the app was ended and started anew. What may lag behind a click is read
 * with expect.poll; plain counts follow only after something else was waited for.
 */
import type { Locator } from "playwright"
import { expect } from "vitest"
import { journey } from "./driver/journey.ts"
import type { OskaApp } from "./driver/OskaApp.ts"

/** The chats beside the page, as somebody uses them who sees their names. */
async function openSidebar(app: OskaApp) {
  const page = await app.window.page()
  // A narrow window hides it.
  await page.setViewportSize({ width: 1280, height: 1000 })
  const list = page.getByRole("navigation", { name: "Chats" })
  const row = (name: string): Locator => list.getByRole("link", { name, exact: true })
  await row("Power failure in the cold room").waitFor()
  const section = (name: string): Locator => list.getByRole("region", { name, exact: true })
  return {
    page,
    row,
    section,
    /** By secondary click. */
    choose: async (name: string, item: string): Promise<void> => {
      await row(name).click({ button: "right" })
      await page.getByRole("menuitem", { name: item, exact: true }).click()
    },
    // The labels come in document order, so comparing them checks the order of the sections and
    // not only that they exist.
    sections: () =>
      list.getByRole("region").evaluateAll((all) => all.map((each) => each.ariaLabel)),
    chatsIn: (name: string) => section(name).getByRole("link").allInnerTexts()
  }
}

journey(
  "pin, archive, delete, read and reorder: it is all there after a restart",
  async ({ app }) => {
    await app.startSignedIn("--headless")
    const { page, row, section, choose, sections, chatsIn } = await openSidebar(app)
    await expect
      .poll(sections)
      .toEqual([
        "Pinned",
        "Projects",
        "Tasks",
        "Today",
        "Last 7 days",
        "Last 30 days",
        "Older",
        "Shared",
        "Archived"
      ])

    await choose("Interview questions", "Pin")
    // Two chats are pinned from the beginning. The third has to have moved before it is dragged,
    // as its row changes its section.
    await expect.poll(() => chatsIn("Pinned")).toHaveLength(3)
    // Dropped four pixels below the upper edge of the other row, it lands before that row and not
    // after it.
    await row("Interview questions").dragTo(row("Letters to the council"), {
      targetPosition: { x: 60, y: 4 }
    })
    const pinned = ["Spring catalogue copy", "Interview questions", "Letters to the council"]
    await expect.poll(() => chatsIn("Pinned")).toEqual(pinned)

    await choose("The van needs new tyres", "Archive")
    await page.getByRole("button", { name: "Undo" }).click()
    // The chat has to be back in its place before its row is used for the second archiving, the
    // one that stays.
    await page.getByText("Chat restored").waitFor()
    await choose("The van needs new tyres", "Archive")
    await page.getByText("Chat archived").waitFor()
    await choose("Who keeps the keys", "Delete")
    await page.getByRole("button", { name: "Delete chat" }).click()
    await row("Who keeps the keys").waitFor({ state: "detached" })
    // Nothing is clicked or cleared first: the keys go to whatever has the focus, and the exact
    // name found after the restart shows that they replaced the old one.
    await choose("Reply to the harbour market", "Rename")
    await page.keyboard.type("Harbour market")
    await page.keyboard.press("Enter")

    const unread = (name: string): Locator => row(name).getByRole("img", { name: "unread" })
    // The mark is part of the row's accessible name, and names are matched exactly, so an unread
    // chat is found only with the word in front.
    await unread("unread Names for the washed-rind cheese").waitFor()
    await choose("unread Names for the washed-rind cheese", "Mark as read")

    await section("Pinned").getByRole("heading").dragTo(section("Projects").getByRole("heading"))
    await expect.poll(async () => (await sections()).slice(0, 2)).toEqual(["Projects", "Pinned"])

    await app.end()
    await app.startSignedIn("--headless")
    const later = await openSidebar(app)
    await expect
      .poll(async () => (await later.sections()).slice(0, 2))
      .toEqual(["Projects", "Pinned"])
    await expect.poll(() => later.chatsIn("Pinned")).toEqual(pinned)
    // Found without "unread" in front, so the chat has stayed read.
    await later.row("Names for the washed-rind cheese").waitFor()
    await later.row("Harbour market").waitFor()
    // A count does not wait. The two rows found above show that the list is filled, so zero means
    // gone and not yet to come.
    expect(await later.row("Who keeps the keys").count()).toBe(0)
    expect(await later.row("The van needs new tyres").count()).toBe(0)

    await later.page.getByRole("button", { name: "Archived" }).click()
    await later.choose("The van needs new tyres", "Restore")
    await expect.poll(() => later.chatsIn("Older")).toContain("The van needs new tyres")
  }
)

journey("an answer goes on while another chat is open, and is then unread", async ({ app }) => {
  await app.startSignedIn("--headless")
  const { page, row, section } = await openSidebar(app)
  const cloud = await app.cloud()
  // Held before the question is sent, so the answer is still unfinished when the other chat is
  // opened; goOn lets it end.
  await cloud.hold()
  await cloud.arrived()
  await page
    .getByRole("textbox", { name: "Message" })
    .fill("How long does the cold room stay cold?")
  await page.keyboard.press("Enter")
  const mark = section("Today").getByRole("progressbar", { name: "An answer is being written" })
  await mark.waitFor()
  await row("Letters to the council").click()
  // Only when the path has changed does the count below speak of an answer whose chat is no longer
  // open.
  await expect.poll(() => app.window.path()).toMatch(/5$/)
  expect(await mark.count()).toBe(1)
  await cloud.goOn()
  await mark.waitFor({ state: "detached", timeout: 50_000 })
  expect(await section("Today").getByRole("img", { name: "unread" }).count()).toBe(2)
  // The lists are told what has changed, and not read again.
  expect((await cloud.arrived()).filter((request) => request.includes("chat.last"))).toEqual([])
})
