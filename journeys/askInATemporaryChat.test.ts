/*
 * Carries a prompt between the page for a new chat and a temporary chat. In the first journey it
 * is sent there and has to leave no trace in the window; in the second it is not sent, or not
 * received, and has to come back. One field locator serves both pages, as it searches anew at each
 * use, so the path is awaited before the text is read.
 */
import { expect } from "vitest"
import { journey } from "./driver/journey.ts"

journey("take a prompt along into a temporary chat: no list shows it", async ({ app }) => {
  await app.startSignedIn("--headless")
  const page = await app.window.page()
  const field = page.getByRole("textbox", { name: "Message" })
  await field.fill("Nobody should know this")
  await page.getByRole("link", { name: "Temporary chat" }).click()
  await app.window.isAt("/work/temporary-chat")
  await expect.poll(() => field.innerText()).toBe("Nobody should know this")

  await field.press("Enter")
  await page.getByRole("article", { name: "Assistant" }).getByText("You asked:").first().waitFor()
  // Once the question is sent, an id of 36 characters takes the place of "temporary-chat" in the
  // path.
  await expect.poll(() => app.window.path()).toMatch(/^\/work\/[\da-f-]{36}$/)
  await page.getByRole("link", { name: "Leave the temporary chat" }).click()
  await app.window.isAt("/work")
  // The sidebar is opened and a known chat awaited first; in a hidden or empty list the missing
  // words would prove nothing.
  await page.getByRole("button", { name: "Show or hide the sidebar" }).click()
  await app.window.shows("Letters to the council")
  // Neither as a chat nor as a draft.
  expect(await page.innerText("#root")).not.toContain("Nobody should know this")

  await app.end()
  await app.startSignedIn("--headless")
  const later = await app.window.page()
  // A page that is not drawn yet lacks the words as well, so the message box is awaited before
  // looking.
  await later.getByRole("textbox", { name: "Message" }).waitFor()
  expect(await later.innerText("#root")).not.toContain("Nobody should know this")
})

journey("look at a temporary chat: the prompt comes back, also by a restart", async ({ app }) => {
  await app.startSignedIn("--headless")
  const page = await app.window.page()
  const field = page.getByRole("textbox", { name: "Message" })
  await field.fill("A long thought")
  await page.getByRole("link", { name: "Temporary chat" }).click()
  await app.window.isAt("/work/temporary-chat")
  await expect.poll(() => field.innerText()).toBe("A long thought")
  // Changed while in the temporary chat, so that what comes back must be the latest text and not
  // the one taken along.
  await field.fill("A longer thought")
  await page.getByRole("link", { name: "Leave the temporary chat" }).click()
  await app.window.isAt("/work")
  await expect.poll(() => field.innerText()).toBe("A longer thought")

  await page.getByRole("link", { name: "Temporary chat" }).click()
  await app.window.isAt("/work/temporary-chat")
  await expect.poll(() => field.innerText()).toBe("A longer thought")

  // A question that did not get through stands there once.
  await (await app.cloud()).disturb({ path: "/api/chat/send", status: 503 })
  await field.press("Enter")
  await page.getByText("Something went wrong").waitFor()
  await page.keyboard.press("Control+N")
  await app.window.isAt("/work")
  await expect.poll(() => field.innerText()).toBe("A longer thought")
  await page.getByRole("link", { name: "Temporary chat" }).click()
  await page.getByText("Something went wrong").waitFor()
  // The failed question stands in the thread and so must not stand in the field too. An empty
  // editor may still give a line break, hence the trim.
  expect((await field.innerText()).trim()).toBe("")
  await app.end()
  await app.startSignedIn("--headless")
  await app.window.isAt("/work")
  const later = (await app.window.page()).getByRole("textbox", { name: "Message" })
  await expect.poll(() => later.innerText()).toBe("A longer thought")
})
