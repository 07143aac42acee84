import type { Page } from "playwright"
import { describe, expect, onTestFinished } from "vitest"
import { hasDisplayPrograms, startDisplay } from "../desktop-shell/x11/fixtures/startDisplay.ts"
import {
  hasSoundServer,
  SoundServer
} from "../main/recording/sound-capture/fixtures/SoundServer.ts"
import { journey } from "./driver/journey.ts"
import type { OskaApp } from "./driver/OskaApp.ts"
import { speak } from "./driver/speak.ts"

const patience = { timeout: 30_000 }

/** A machine with a microphone into which somebody speaks. */
async function sitAtAMicrophone(app: OskaApp) {
  const sound = new SoundServer()
  const display = await startDisplay()
  onTestFinished(async () => {
    await app.end()
    display.close()
    await sound.stop()
  })
  await sound.start()
  const { PULSE_SERVER } = sound.environment
  Object.assign(app.environment, {
    DISPLAY: display.env.DISPLAY,
    WAYLAND_DISPLAY: "",
    PULSE_SERVER
  })
  await app.startSignedIn()
  const page = await app.window.page()
  await rememberMicrophones(page)
  return {
    page,
    say: (words: string): void => void sound.play("mouth").stdin!.end(speak("en", words))
  }
}

/** What the page has opened stays known, also once nothing shows it any more. */
const rememberMicrophones = (page: Page): Promise<void> =>
  page.evaluate(() => {
    const opened: MediaStreamTrack[] = []
    const { mediaDevices } = navigator
    const open = mediaDevices.getUserMedia.bind(mediaDevices)
    mediaDevices.getUserMedia = async (wish) => {
      const stream = await open(wish)
      opened.push(...stream.getTracks())
      return stream
    }
    Object.assign(globalThis, { opened })
  })

const microphones = (page: Page) => () =>
  page.evaluate("opened.map(({ readyState }) => readyState)")

const talkButton = (page: Page) => page.getByRole("button", { name: "Talk with the assistant" })
const cardOf = (page: Page) => page.getByRole("region", { name: "Voice conversation" })

describe.skipIf(!hasDisplayPrograms || !hasSoundServer)("with a microphone", () => {
  journey("talk with the assistant, and read in the chat what was said", async ({ app }) => {
    const { page, say } = await sitAtAMicrophone(app)
    await talkButton(page).click()
    await cardOf(page).getByText("Listening").waitFor()
    const voice = (name: "person" | "active") => cardOf(page).locator(`[data-voice="${name}"]`)
    say("Tell me, how long does an open soft cheese keep, if I leave it on the table?")
    await voice("person").waitFor()
    await voice("active").waitFor()
    await page.getByText("How long does an open soft cheese keep?").waitFor()
    await page.getByText("Wrap it in paper").first().waitFor()
    expect(await microphones(page)()).toEqual(["live"])

    await page.getByRole("link", { name: "Power failure in the cold room" }).first().click()
    await expect.poll(microphones(page), patience).toEqual(["ended"])
    expect(await cardOf(page).count()).toBe(0)
  })

  journey("talk about a project: its new chat opens once the talk is over", async ({ app }) => {
    const { page, say } = await sitAtAMicrophone(app)
    await page.setViewportSize({ width: 1280, height: 800 })
    await page.getByRole("tab", { name: "Work" }).click()
    await page.getByRole("link", { name: "Spring catalogue", exact: true }).click()
    const projectAddress = /\/projects?\//
    await expect.poll(() => page.url(), patience).toMatch(projectAddress)
    await talkButton(page).click()
    await cardOf(page).getByText("Listening").waitFor()
    say("Tell me, how long does an open soft cheese keep, if I leave it on the table?")
    await page.getByText("Wrap it in paper").first().waitFor()
    expect(await microphones(page)()).toEqual(["live"])
    await cardOf(page).getByRole("button", { name: "End" }).click()
    await expect.poll(() => page.url(), patience).not.toMatch(projectAddress)
    await page.getByText("Wrap it in paper").first().waitFor()
  })

  journey("be heard by nobody while muted, or once the room is lost", async ({ app }) => {
    const { page } = await sitAtAMicrophone(app)
    await talkButton(page).click()
    const mute = cardOf(page).getByRole("button", { name: "Switch the microphone off" })
    await cardOf(page).getByText("Listening").waitFor()
    await mute.click()
    await cardOf(page).getByText("Your microphone is off").waitFor()
    await expect.poll(microphones(page)).toEqual(["ended"])
    await mute.click()
    await cardOf(page).getByText("Listening").waitFor()
    await expect.poll(microphones(page)).toEqual(["ended", "live"])

    await (await app.cloud()).goAway()
    await page.getByText("The connection was lost.").waitFor(patience)
    await expect.poll(microphones(page)).toEqual(["ended", "ended"])
  })

  journey("let no app in an answer listen, though it wants to", async ({ app }) => {
    const { page } = await sitAtAMicrophone(app)
    await page.getByRole("textbox", { name: "Message" }).fill("Show me an app that listens")
    await page.keyboard.press("Enter")
    const shown = page.frameLocator("iframe[title='Harbour market']").frameLocator("iframe")
    await shown.getByText("I hear nothing: NotAllowedError").waitFor()
  })
})
