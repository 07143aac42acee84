/*
 * Takes a chat through asking, failing, editing, answering again and stopping, judged by what the
 * window says. openChat binds its helpers to one page: ask sends a question, isAnswered waits for
 * the end, and thread gives the texts in order, questions at even places and answers at odd ones.
 * After the app was ended or killed that page is gone, so the journeys call openChat again and go
 * on with the new helpers.
 */
import { expect } from "vitest"
import { journey } from "./driver/journey.ts"
import { say } from "./driver/language/speakLanguage.ts"
import type { OskaApp } from "./driver/OskaApp.ts"

/** The chat, as somebody uses it who knows only what the window says. */
async function openChat(app: OskaApp) {
  const page = await app.window.page()
  const field = page.getByRole("textbox", { name: "Message" })
  const stopButton = page.getByRole("button", { name: "Stop the answer" })
  return {
    page,
    async ask(question: string): Promise<void> {
      await field.fill(question)
      await page.keyboard.press("Enter")
    },
    async isAnswered(): Promise<void> {
      // The stop button is also hidden before an answer begins, so in a new chat waiting for that
      // alone could be over at once.
      await page.getByRole("article", { name: "Assistant" }).last().waitFor()
      await stopButton.waitFor({ state: "hidden", timeout: 50_000 })
    },
    stop: () => stopButton.click(),
    /** Who says what. */
    thread: () => page.getByRole("article").allInnerTexts()
  }
}

/** The last words of the service's answer to whatever it does not know. */
const end = "compare four storage plans."

journey("ask the first question and read the whole answer", async ({ app }) => {
  await app.startSignedIn("--headless")
  const chat = await openChat(app)
  await chat.ask("Good morning")
  await chat.page.getByText("You asked:").first().waitFor()
  await chat.isAnswered()
  const thread = await chat.thread()
  expect(thread).toHaveLength(2)
  expect(thread[0]).toContain("Good morning")
  expect(thread[1]?.trimEnd().endsWith(end)).toBe(true)
  expect(await app.window.path()).toMatch(/^\/work\/.+/)
})

journey(
  "a cut, a lost reply and a dead app: every message is there once, and whole",
  async ({ app }) => {
    await app.startSignedIn("--headless")
    const cloud = await app.cloud()
    const chat = await openChat(app)
    // Nothing is pressed after this cut: the app has to get to the end of the answer by itself.
    await cloud.disturb({ path: "/api/chat/send", isCut: true, wholeParts: 12 })
    await chat.ask("first")
    await chat.isAnswered()

    await cloud.disturb({ path: "/api/chat/send", isLost: true })
    await chat.ask("second")
    await chat.page.getByRole("button", { name: "Try again" }).waitFor()
    // The disturbance is taken back before the second try, so that this one meets a service in
    // order.
    await cloud.disturb({})
    await chat.page.getByRole("button", { name: "Try again" }).click()
    await chat.isAnswered()

    await chat.ask("third")
    // The answer has to have begun before the process is killed; otherwise the journey would only
    // show that a question survives.
    await expect.poll(async () => (await chat.thread()).at(-1)).toContain("You asked:")
    await app.kill("main process")
    await app.startSignedIn("--headless")
    const later = await openChat(app)
    await later.isAnswered()
    const thread = await later.thread()
    // Each text is reduced to the first of the three words in it. An answer repeats its question,
    // so every word comes exactly twice; a message sent again would add an entry, a lost one would
    // leave a gap.
    expect(thread.map((text) => /first|second|third/.exec(text)?.[0])).toEqual([
      "first",
      "first",
      "second",
      "second",
      "third",
      "third"
    ])
    // The places 1, 3 and 5 are the answers. Ending with the service's last words shows that none
    // was left cut off.
    for (const answer of [thread[1], thread[3], thread[5]]) {
      expect(answer?.trimEnd().endsWith(end)).toBe(true)
    }
  }
)

journey("edit a question, ask for another answer, and go back to the first", async ({ app }) => {
  await app.startSignedIn("--headless")
  const chat = await openChat(app)
  const { page } = chat
  const firstWords = async () => (await chat.thread()).map((text) => /first|second/.exec(text)?.[0])
  await chat.ask("first")
  await chat.isAnswered()

  await page.getByRole("article", { name: "You" }).hover()
  await page.getByRole("button", { name: "Edit" }).click()
  // The old text has to have the focus before the keys are pressed, or Control+A would select
  // something else.
  await expect.poll(() => page.locator(":focus").innerText()).toBe("first")
  await page.keyboard.press("Control+A")
  await page.keyboard.type("second")
  await page.keyboard.press("Enter")
  await page.getByText("You asked:").first().waitFor()
  await chat.isAnswered()
  await expect.poll(firstWords).toEqual(["second", "second"])

  await page.getByRole("button", { name: "Answer again" }).click()
  // The counter shows that the new answer stands beside the first one and has not replaced it.
  await expect.poll(async () => (await chat.thread())[1]).toMatch(say("2 of 2"))
  await chat.isAnswered()

  await page.getByRole("article", { name: "You" }).hover()
  // Both the question and its answer may have versions by now. The first button in the page is the
  // question's, and going back there brings its own answer along.
  await page.getByRole("button", { name: "Previous version" }).first().click()
  await expect.poll(firstWords).toEqual(["first", "first"])
})

journey("stop an answer: it stays as it was, here and in the service", async ({ app }) => {
  await app.startSignedIn("--headless")
  const chat = await openChat(app)
  // Without this the answer might be complete before the stop button is pressed.
  await (await app.cloud()).answerSlowly()
  await chat.ask("Good morning")
  await chat.page.getByText("You asked:").first().waitFor()
  await chat.stop()
  await chat.page.getByText("This answer was stopped.").waitFor()
  let stopped: string | undefined
  // The page may still be writing out what it has read.
  const isAtRest = async () => {
    // Each call compares the text with that of the call before, half a second earlier. The first
    // finds nothing to compare with and gives false, so at least two readings are needed.
    const before = stopped
    stopped = (await chat.thread())[1]
    return stopped === before
  }
  await expect.poll(isAtRest, { interval: 500 }).toBe(true)
  await app.end()
  await app.startSignedIn("--headless")
  const later = await openChat(app)
  await later.page.getByText("This answer was stopped.").waitFor()
  // What was read out while the answer was written stands after it.
  expect(stopped).toContain((await later.thread())[1]?.trim())
})
