/*
 * Asks two questions in one chat: the first brings pictures into the answer, the second brings
 * sources. The pictures have to be decoded, not merely present, and a source is followed from its
 * mark in the text to the panel and on to its dialog.
 */
import { journey } from "./driver/journey.ts"

journey("see found pictures in an answer, and what a sentence rests on", async ({ app }) => {
  await app.startSignedIn("--headless")
  await (await app.cloud()).answerAtOnce()
  const page = await app.window.page()
  const ask = async (question: string): Promise<void> => {
    await page.getByRole("textbox", { name: "Message" }).fill(question)
    await page.keyboard.press("Enter")
  }
  await ask("Find pictures of ripening rooms :wheel:")
  // The page's policy lets through what the service hands on, and emojis.
  for (const name of ["Shelves of spruce", "A whole cheese"]) {
    const picture = page.getByRole("img", { name }).first()
    await picture.waitFor({ timeout: 30_000 })
    await picture.scrollIntoViewIfNeeded()
    // Fails for a picture that was not let through.
    await picture.evaluate((image) => (image as HTMLImageElement).decode())
  }
  // The second question waits for the end of the first answer, which shows in the stop button
  // going away.
  await page.getByRole("button", { name: "Stop the answer" }).waitFor({ state: "hidden" })

  await ask("Your sources for the milk price?")
  // Hovering over the mark has to tell where the source comes from, before anything is opened.
  await page.getByLabel("Source 4: Who decides what").hover()
  await page.getByRole("tooltip", { name: "Knowledge › Handbook" }).waitFor()

  await page.getByRole("button", { name: "Read beside the answer" }).click()
  const panel = page.getByRole("complementary", { name: "Sources" })
  await panel.getByRole("button", { name: "Milk price falls again in April" }).click()
  await page.getByRole("dialog").getByText("farmers’ association").waitFor()
})
