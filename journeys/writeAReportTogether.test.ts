/*
 * Has the assistant write a report and works on it in the panel beside the chat. The first journey
 * sets the cloud's pace to see the report being written, corrects and comments on it, leafs
 * through versions, and then follows a shared link as another user and again after sharing has
 * ended. The second types across the moment in which a new version arrives. Both find panel and
 * text by the report's title through `reportOf`.
 */
import type { Page } from "playwright"
import { journey } from "./driver/journey.ts"
import type { OskaApp } from "./driver/OskaApp.ts"

const title = "The year at the dairy"

async function openPage(app: OskaApp): Promise<Page> {
  const page = await app.window.page()
  await page.setViewportSize({ width: 1500, height: 900 })
  return page
}

/** The report beside the chat. */
function reportOf(page: Page) {
  // Both are found by the title, so a panel with another document matches neither.
  const panel = page.getByRole("complementary", { name: title })
  return { panel, text: panel.getByRole("textbox", { name: title }) }
}

journey(
  "correct a report beside the chat, comment on it, share it, and take it back",
  async ({ app }) => {
    await app.startSignedIn("--headless")
    const cloud = await app.cloud()
    // Slow enough for “Writing” and “Being written…” to be seen; answerAtOnce() then lets the rest
    // come quickly.
    await cloud.answerSlowly(3)
    const page = await openPage(app)
    const { panel, text } = reportOf(page)
    const message = page.getByRole("textbox", { name: "Message" })
    await message.fill("Write the harvest report")
    await page.keyboard.press("Enter")
    await page.getByRole("region", { name: title }).getByText("Writing").waitFor()
    await panel.getByText("Being written…").waitFor()
    await cloud.answerAtOnce()
    await page.getByRole("button", { name: "Stop the answer" }).waitFor({ state: "hidden" })

    // Three clicks select the whole paragraph, which the comment is then about.
    await text.getByText("Low Tide sold out in September.").click({ clickCount: 3 })
    await page.getByRole("button", { name: "Comment", exact: true }).click()
    await page.keyboard.insertText("Say “Low Tide was gone by August.”")
    await page.keyboard.press("Enter")
    const comment = text.getByRole("button", { name: /^Comment 1: Say/ })
    await comment.waitFor()

    await text.getByRole("heading", { name: "What sold" }).click()
    await page.keyboard.press("End")
    await page.keyboard.type(" best")
    // The assistant's text is the first version, the one with “best” the second.
    await panel.getByText("2 of 2").waitFor()
    await panel.getByText("Saved", { exact: true }).waitFor()
    // Looked for again, since the comment has to outlive an edit elsewhere in the text.
    await comment.waitFor()
    await message.fill("Please mend it")
    await page.keyboard.press("Enter")
    // The request doesn't say what to mend, so the new sentence can come from the comment alone.
    // The heading changed by hand has to stay as well.
    await text.getByText("Low Tide was gone by August.").waitFor()
    await text.getByRole("heading", { name: "What sold best" }).waitFor()

    await panel.getByRole("button", { name: "Previous version" }).click()
    await text.getByText("Low Tide sold out in September.").waitFor()
    await panel.getByRole("button", { name: "Next version" }).click()
    await text.getByText("Low Tide was gone by August.").waitFor()

    const dialog = page.getByRole("dialog", { name: "Share this document" })
    await panel.getByRole("button", { name: "Share", exact: true }).click()
    await dialog.getByRole("button", { name: "Create a link" }).click()
    const link = await dialog.getByLabel("Link to the document").inputValue()
    const followLink = () => app.startAndEnd("--headless", `wendle:/${new URL(link).pathname}`)
    await page.keyboard.press("Escape")
    await dialog.waitFor({ state: "hidden" })
    // Kept before signing out, as the way back to this chat later on.
    const chat = await app.window.path()

    await app.signOut()
    await (await app.signInScreen()).signInAsColleague()
    // The page goes on to where its user was last.
    await message.waitFor()
    // Followed any earlier, the link would compete with that move.
    await followLink()
    await app.window.shows("Low Tide was gone by August.")

    await app.signOut()
    await (await app.signInScreen()).signIn()
    await message.waitFor()
    await app.startAndEnd("--headless", `wendle:/${chat}`)
    await page.getByRole("button", { name: "Open beside the chat" }).last().click()
    await panel.getByRole("button", { name: "Share", exact: true }).click()
    await dialog.getByRole("button", { name: "Stop sharing" }).click()
    // The offer to create a link is back, so sharing has ended before the old link is tried.
    await dialog.getByRole("button", { name: "Create a link" }).waitFor()
    // The report's own author is signed in here, and the old link leads to nothing for them too.
    await followLink()
    await app.window.shows("Nothing is here")
  }
)

journey(
  "type on in a report while the assistant writes it anew, and find the words again",
  async ({ app }) => {
    await app.startSignedIn("--headless")
    const cloud = await app.cloud()
    await cloud.answerAtOnce()
    const page = await openPage(app)
    const { panel, text } = reportOf(page)
    const message = page.getByRole("textbox", { name: "Message" })
    const stop = page.getByRole("button", { name: "Stop the answer" })
    await message.fill("Write the harvest report")
    await page.keyboard.press("Enter")
    await stop.waitFor({ state: "hidden" })

    // The new version can't come before goOn(), so the first half of the sentence is typed into
    // the old one.
    await cloud.hold()
    await message.fill("Please change the harvest report")
    await page.keyboard.press("Enter")
    await text.getByText("Low Tide sold out in September.").click()
    await page.keyboard.press("End")
    // The whole sentence, typed in two halves below, with the cloud let go between them.
    const words = "We need more of it, and of the Bluecap, before the summer."
    await page.keyboard.type(" We need more of it,", { delay: 40 })
    await cloud.goOn()
    // At 40 ms for each of 39 characters this takes about a second and a half, during which the
    // new version can arrive.
    await page.keyboard.type(" and of the Bluecap, before the summer.", { delay: 40 })
    await text.getByText(words).waitFor()

    await page.getByRole("button", { name: "Go back to it" }).click()
    await text.getByText(words).waitFor()
    await stop.waitFor({ state: "hidden" })
    // The first text is version 1, the one with the typed words 2, and the assistant's new one 3.
    // Going back has to stop at 2.
    await panel.getByText("2 of 3").waitFor()
    await text.getByText(words).waitFor()
  }
)
