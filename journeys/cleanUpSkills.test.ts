/*
 * Follows an answer that proposes to switch on two skills, and later one that it has written
 * itself. Both journeys begin with askForCleanUp, which stops at the open question, and decide
 * from there: one switches a skill on and loses the connection in between, the other skips both
 * and saves the new skill. Presses on a card that has just appeared go through press, which
 * repeats them until their outcome shows.
 */
import type { Locator } from "playwright"
import { journey } from "./driver/journey.ts"
import type { OskaApp } from "./driver/OskaApp.ts"
import { until } from "./driver/until.ts"

/** The question of the answer, with the cloud that it comes from. */
async function askForCleanUp(app: OskaApp) {
  await app.startSignedIn("--headless")
  const cloud = await app.cloud()
  await cloud.answerAtOnce()
  const page = await app.window.page()
  await page.getByRole("textbox", { name: "Message" }).fill("Clean up my skills")
  await page.keyboard.press("Enter")
  const question = page.getByRole("region", { name: "Switch on 2 skills?" })
  await question.getByText("With them I compare").waitFor()
  return { cloud, page, question }
}

/** A card takes no press that was meant for what stood there before, so one may have to be repeated. */
const press = (button: Locator, outcome: Locator): Promise<void> =>
  until(async () => {
    // Looks for the outcome first, so a press that was taken is not repeated. A click that fails
    // within its second is passed over, as the next check decides.
    if (!(await outcome.isVisible())) await button.click({ timeout: 1000 }).catch(() => {})
    if (!(await outcome.isVisible())) throw new Error("Nothing has taken the press")
  })

journey("switch on a skill that an answer asks for, and see it go on", async ({ app }) => {
  const { cloud, page, question } = await askForCleanUp(app)
  await press(
    question.getByRole("button", { name: "Switch on Find duplicates" }),
    question.getByText("Switched on")
  )
  // What is decided without a connection goes out once there is one.
  await cloud.goAway()
  await question.getByRole("button", { name: "Skip House style" }).click()
  // The connection returns only after the page has noticed its absence, so the skip was surely
  // decided without one.
  await page.getByText("The service can’t be reached just now.").waitFor()
  await cloud.comeBack()
  const answer = page.getByRole("article", { name: "Assistant" })
  await answer.getByText(/^Thank you\. Nothing is there twice\./).waitFor()
  await answer.getByText("Skipped").waitFor()
})

journey("save a skill that an answer has written", async ({ app }) => {
  const { page, question } = await askForCleanUp(app)
  const proposal = page.getByRole("region", { name: "New skill: Answer a complaint" })
  const details = proposal.getByRole("button", { name: "What it says" })
  const skip = (skill: string) => question.getByRole("button", { name: `Skip ${skill}` })
  await press(skip("House style"), question.getByText("Skipped"))
  // The second skip decides the last open skill. Its outcome is the button of the proposal, which
  // shows that the answer has gone on.
  await press(skip("Find duplicates"), details)
  await details.click()
  await proposal.getByText("Never ask for a picture of the mould.").waitFor()
  await proposal.getByRole("button", { name: "Save" }).click()
  await proposal.getByText("Saved").waitFor()
  await page.getByRole("textbox", { name: "Message" }).pressSequentially("/answer")
  // The new skill can be found by the beginning of its name as soon as it is saved, before the
  // page loads again.
  await page.getByRole("option", { name: /^Answer a complaint/ }).waitFor()
  // The service knows it, too.
  await page.reload()
  await proposal.getByText("Saved").waitFor()
})
