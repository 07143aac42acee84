/*
 * Plays a recorded sentence into a sound server that stands in for the microphone and watches the
 * words arrive in the composer. Each journey begins with sitDown, which connects the app to that
 * server and returns the few things a speaker can do or see. They cover typing while the words
 * come, leaving the chat, and a service that breaks off. Without a sound server the whole group is
 * skipped.
 */
import { describe, expect, onTestFinished } from "vitest"
import {
  hasSoundServer,
  SoundServer
} from "../main/recording/sound-capture/fixtures/SoundServer.ts"
import { VOICE_INPUT_PATH } from "../shared/service/voiceInput.ts"
import { journey } from "./driver/journey.ts"
import type { OskaApp } from "./driver/OskaApp.ts"
import { speak } from "./driver/speak.ts"

/** Somebody before a composer, with a microphone. */
async function sitDown(app: OskaApp) {
  const sound = new SoundServer()
  // Registered before anything starts, so it also runs when a start fails. The app ends first,
  // while the server it records from is still there.
  onTestFinished(async () => {
    await app.end()
    await sound.stop()
  })
  await sound.start()
  app.environment["PULSE_SERVER"] = sound.environment["PULSE_SERVER"]
  await app.startSignedIn("--headless")
  const page = await app.window.page()
  await page.setViewportSize({ width: 1280, height: 860 })
  const field = page.getByRole("textbox", { name: "Message" })
  const done = page.getByRole("button", { name: "Stop listening" })
  return {
    page,
    done,
    read: async () => (await field.innerText()).trim(),
    startSpeaking: async () => {
      await page.getByRole("button", { name: "Speak your message" }).click()
      await done.waitFor()
      // Writes the whole sentence and closes the input, so the player ends after the last word.
      sound.play("mouth").stdin!.end(speak("en", "Which stalls at the market sell goat cheese?"))
    },
    // The sound server lists each program that records; Chromium is among them only while the app
    // listens.
    isMicrophoneOpen: () => sound.pactl("list", "source-outputs").includes("Chromium")
  }
}

describe.skipIf(!hasSoundServer)("with a microphone", () => {
  journey("speak a message, type meanwhile, and send it with its last word", async ({ app }) => {
    const { page, read, startSpeaking, isMicrophoneOpen } = await sitDown(app)
    await page.getByRole("textbox", { name: "Message" }).fill("Hello.")
    await startSpeaking()
    // Words still being heard begin with a small letter. Once listening has ended they are put
    // right, which is why the sent message reads "Which".
    await expect.poll(read).toMatch(/^Hello\. which stalls/)
    expect(isMicrophoneOpen()).toBe(true)
    await page.keyboard.press("Home")
    await page.keyboard.type("Ada! ")
    // What is typed at the front must stay there, and the words still coming must go on behind it.
    await expect.poll(read).toMatch(/^Ada! Hello\. which stalls at the harbour/)
    await page.keyboard.press("Enter")
    const question = page.getByRole("article", { name: "You" })
    await expect.poll(() => question.innerText()).toContain("Ada! Hello. Which stalls at")
    expect(isMicrophoneOpen()).toBe(false)
  })

  journey("leave a chat in the middle, and find the words in its draft", async ({ app }) => {
    const { page, read, startSpeaking, isMicrophoneOpen } = await sitDown(app)
    await startSpeaking()
    await expect.poll(read).toMatch(/^which stalls/)
    await page.getByRole("link", { name: "Power failure in the cold room" }).first().click()
    await expect.poll(isMicrophoneOpen).toBe(false)
    // The words belong to the chat that was left, so the composer of the other one is empty.
    expect(await read()).toBe("")
    await page.goBack()
    await expect.poll(read).toMatch(/^Which stalls/)
  })

  journey("lose the service while speaking, and no word", async ({ app }) => {
    const { page, done, read, startSpeaking } = await sitDown(app)
    const cloud = await app.cloud()
    await cloud.disturb({ path: VOICE_INPUT_PATH, isCut: true, wholeParts: 2 })
    await startSpeaking()
    await page.getByText("The words come when you’re done.").waitFor()
    // What had arrived before the cut stays, and further words are not lost but put off until
    // listening ends.
    expect(await read()).toBe("which stalls")
    await cloud.disturb({ status: 429 })
    await done.click()
    const again = page.getByRole("button", { name: "Try again" })
    await again.waitFor()
    await cloud.disturb({ status: 503 })
    await again.click()
    await page.getByText("The service is too busy").waitFor()
    // The other one takes a moment to leave.
    await expect.poll(() => again.count()).toBe(1)
    expect(await read()).toBe("which stalls")
    await cloud.disturb({})
    await again.click()
    // The answer to the last try takes the place of the two words, so the field no longer begins
    // with them.
    await expect.poll(read).toMatch(/^I will be/)
  })
})
