import { existsSync, readdirSync } from "node:fs"
import { join } from "node:path"
import type { Page } from "playwright"
import { describe, expect, onTestFinished, vi } from "vitest"
import { hasDisplayPrograms, startDisplay } from "../desktop-shell/x11/fixtures/startDisplay.ts"
import { useKeyboard } from "../desktop-shell/x11/fixtures/useKeyboard.ts"
import {
  hasSoundServer,
  SoundServer
} from "../main/recording/sound-capture/fixtures/SoundServer.ts"
import { journey } from "./driver/journey.ts"
import type { OskaApp } from "./driver/OskaApp.ts"
import { speak } from "./driver/speak.ts"

vi.setConfig({ testTimeout: 120_000 })
const patience = { timeout: 30_000 }

/** A machine on which two people talk: one into its microphone, one through its speakers. */
async function sitAtAMeeting(app: OskaApp) {
  const sound = new SoundServer()
  const display = await startDisplay()
  onTestFinished(async () => {
    await app.end()
    display.close()
    await sound.stop()
  })
  await sound.start()
  const { PULSE_SERVER } = sound.environment
  const { DISPLAY } = display.env
  Object.assign(app.environment, { DISPLAY, WAYLAND_DISPLAY: "", PULSE_SERVER })
  const keyboard = await useKeyboard(DISPLAY)
  await app.startSignedIn()
  const say = (sink: string, voice: string, words: string): void =>
    void sound.play(sink).stdin!.end(speak(voice, words))
  return {
    async pressTheKey() {
      const page = await app.window.page()
      const keys = () => page.evaluate("desktopAPI.getResolvedShortcuts()")
      await expect.poll(keys, patience).toMatchObject({ recording: [{ key: "r" }] })
      await keyboard.press("ControlLeft", "AltLeft", "KeyR")
    },
    talk() {
      say("mouth", "en", "Good morning, can you hear me? I begin with the catalogue.")
      say("speakers", "en", "Yes, loud and clear. The printer waits.")
    }
  }
}

const findSmallPage = async (app: OskaApp, name: "alert" | "recorder"): Promise<Page | undefined> =>
  (await app.window.page())
    .context()
    .pages()
    .find((page) => page.url().endsWith(`/${name}.html`))

const pillText = (app: OskaApp) => async () =>
  (await findSmallPage(app, "recorder"))?.innerText("body")

/** Of meetings whose sound is still on this machine. */
const countSounds = (app: OskaApp): number => {
  const folder = join(app.userData, "unsaved-meetings/recordings")
  return existsSync(folder) ? readdirSync(folder).length : 0
}

describe.skipIf(!hasDisplayPrograms || !hasSoundServer)("with a display and sound", () => {
  journey("record a meeting with a key, and have it in the cloud", async ({ app }) => {
    const meeting = await sitAtAMeeting(app)
    const cloud = await app.cloud()
    await meeting.pressTheKey()
    await expect.poll(pillText(app), patience).toMatch(/00:0[1-9]/)
    meeting.talk()
    await expect.poll(pillText(app), patience).toMatch(/00:0[5-9]/)
    expect(countSounds(app)).toBe(1)
    await cloud.arrived()
    await meeting.pressTheKey()
    await expect.poll(() => countSounds(app), patience).toBe(0)
    const arrived = (await cloud.arrived()).join("\n")
    expect(arrived.match(/PUT \/storage/g)).toHaveLength(2)
    expect(arrived.match(/meetingNotes\.finishMeeting/g)).toHaveLength(1)
  })

  journey("record one's own voice where no program hears the others", async ({ app }) => {
    app.environment["OSKA_AUDIO_HELPER"] = ""
    const meeting = await sitAtAMeeting(app)
    const cloud = await app.cloud()
    await meeting.pressTheKey()
    await expect.poll(pillText(app), patience).toMatch(/00:0[1-9]/)
    meeting.talk()
    await expect.poll(pillText(app), patience).toMatch(/00:0[5-9]/)
    await cloud.arrived()
    await meeting.pressTheKey()
    await expect.poll(() => countSounds(app), patience).toBe(0)
    expect((await cloud.arrived()).join("\n")).toContain("PUT /storage")
  })

  journey("lose nothing of a meeting to a crash", async ({ app }) => {
    const meeting = await sitAtAMeeting(app)
    const cloud = await app.cloud()
    await meeting.pressTheKey()
    await expect.poll(pillText(app), patience).toMatch(/00:0[1-9]/)
    meeting.talk()
    await expect.poll(pillText(app), patience).toMatch(/00:0[5-9]/)
    await app.kill("main process")
    await cloud.arrived()
    await app.startSignedIn()
    await expect.poll(() => countSounds(app), patience).toBe(0)
    const arrived = (await cloud.arrived()).join("\n")
    expect(arrived.match(/PUT \/storage/g)).toHaveLength(2)
    expect(arrived.match(/meetingNotes\.finishMeeting/g)).toHaveLength(1)
  })
  journey(
    "sign out in a meeting: the key still ends it, and says why none begins",
    async ({ app }) => {
      const meeting = await sitAtAMeeting(app)
      await meeting.pressTheKey()
      await expect.poll(pillText(app), patience).toMatch(/00:0[1-9]/)
      await app.signOut()
      await meeting.pressTheKey()
      await expect.poll(pillText(app), patience).toContain("Recorded")
      await meeting.pressTheKey()
      const alert = async () => (await findSmallPage(app, "alert"))?.innerText("body")
      await expect.poll(alert, patience).toContain("Sign in to record your meetings.")
      expect(countSounds(app)).toBe(1)
    }
  )
})
