/*
 * Plays dictations through the real service, history and preferences, from the press of the
 * shortcut to the text, with small fakes for the clipboard, the typing place, the keyboard and the
 * transcription. `sitDown` sets this up and returns the steps of a person and their overlay. Their
 * order counts: `speak` needs a dictation on the surface, and after the keys are let go the
 * service waits for `handOver` before it transcribes. What was pasted or copied gathers in `done`,
 * and what the history shows is read through `recent`.
 */
import { mkdtempSync, rmSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { expect, it, onTestFinished, vi } from "vitest"
import type { PasteOutcome } from "#desktop-shell"
import { isRecording, isTranscribing } from "#shared/desktop/dictation/index.ts"
import { Alerts } from "../../desktop/alerts/index.ts"
import { takeMicrophone } from "../voice-input/index.ts"
import { DictationService, type DictationAccount } from "./DictationService.ts"
import { DictationHistory } from "./history/DictationHistory.ts"
import { PasteFailedAlert } from "./PasteFailedAlert.ts"
import { StoredPreferences } from "./preferences.ts"

/** Somebody at a computer whose service writes down what it is given. */
function sitDown({ pasteOutcome = "pasted" }: { readonly pasteOutcome?: PasteOutcome } = {}) {
  // Only the clock is faked, so that `speak` can let seconds pass at once. Timers stay real, so
  // moving the clock fires none of the service's limits.
  vi.useFakeTimers({ toFake: ["Date"] })
  const settings = new Map<string, unknown>()
  const done: string[] = []
  const alerts = new Alerts(() => {})
  const service = new DictationService({
    app: {
      clipboard: {
        read: async () => ({}),
        write: async ({ text }) => void done.push(`copy ${text}`)
      },
      findTypingPlace: () => ({
        async paste(text) {
          done.push(`paste ${text}`)
          return pasteOutcome
        }
      })
    },
    preferences: new StoredPreferences({
      getSetting: (key) => settings.get(key),
      setSetting: (key, value) => Boolean(settings.set(key, value)),
      deleteSetting: (key) => void settings.delete(key)
    }),
    canUseBuiltInMicrophone: () => true,
    // Null means that nothing is known of the text around the caret. `addSpaces` then assumes that
    // a word follows, which is why `Dear Ada` is pasted with a space at its end, but kept and
    // copied without one.
    findOwnKeyboard: async () => null,
    pasteFailedAlert: new PasteFailedAlert(alerts, "linux")
  })
  // The words travel as the bytes of the sound and come back as text, so a right text also shows
  // that the sound was stored and read again.
  const transcribe = vi.fn<DictationAccount["transcribe"]>(async ({ bytes }) =>
    Buffer.from(bytes).toString()
  )
  // Each call signs in somebody new, with a history in a folder of their own, and the service lets
  // go of the account before. `transcribe` is shared by all of them.
  const signIn = (): DictationAccount => {
    const folder = mkdtempSync(join(tmpdir(), "dictating-"))
    onTestFinished(() => rmSync(folder, { recursive: true, maxRetries: 5 }))
    const history = new DictationHistory(folder, () => service.handleHistoryChange())
    const account = { history, transcribe }
    service.setAccount(account)
    return account
  }
  const account = signIn()
  service.note({ isAllowed: true })
  onTestFinished(() => {
    service.close()
    vi.useRealTimers()
  })
  const sessionId = (): string => {
    const { surface } = service.getUnsafe()
    if (!("sessionId" in surface)) throw new Error("Nobody dictates")
    return surface.sessionId
  }
  // An outcome leaves the surface after a while, `pasted` after 1000 ms, so wait for it right
  // after the step that brings it about.
  const settle = (surface: object) =>
    vi.waitFor(() => expect(service.getUnsafe().surface).toMatchObject(surface))
  return {
    service,
    account,
    alerts,
    done,
    transcribe,
    signIn,
    settle,
    press: () => service.handleShortcut("Pressed"),
    /** The overlay has heard it, and so much time has passed. */
    async speak(words: string, ms = 2000) {
      service.handle({ _tag: "CaptureStarted", sessionId: sessionId() })
      await service.saveSound({ sessionId: sessionId(), index: 0, bytes: Buffer.from(words) })
      vi.setSystemTime(Date.now() + ms)
    },
    // Without `heldMs` the service goes by the clock: letting go right after the press is 0 ms and
    // so a tap, while after `speak` it is 2000 ms and ends the dictation.
    letGo: (heldMs?: number) => service.handleShortcut("Released", heldMs),
    handOver: (id = sessionId()) =>
      service.handle({ _tag: "CaptureEnded", sessionId: id, durationMs: 2000 }),
    recent: () =>
      service.getUnsafe().recent.map((entry) => ("text" in entry ? entry.text : "sound"))
  }
}

it("writes what is said while the keys are held where the keyboard was", async () => {
  const person = sitDown()
  person.press()
  await person.speak("Dear Ada")
  // The sound is already stored, but an entry without text stays out of the list while its
  // dictation is under way.
  expect(person.recent()).toEqual([])
  person.letGo()
  expect(person.service.getUnsafe().surface).toMatchObject({ awaitsClip: true })
  person.handOver()
  await person.settle({ outcome: "pasted" })
  expect([person.done, person.recent()]).toEqual([["paste Dear Ada "], ["Dear Ada"]])
})

it("goes on after a tap until the next one, and takes a second one while the first is written", async () => {
  const person = sitDown()
  person.press()
  person.letGo()
  await person.speak("One")
  const first = person.service.getUnsafe().surface
  expect(isRecording(first)).toBe(true)
  // Holds the first transcription open until the second dictation is being spoken.
  const answer = Promise.withResolvers<string>()
  person.transcribe.mockReturnValueOnce(answer.promise)
  person.press()
  person.handOver()
  person.press()
  await person.speak("Two")
  answer.resolve("One")
  await vi.waitFor(() => expect(person.done).toEqual(["paste One "]))
  // The end of the first shows no outcome, because the surface belongs to the second by now.
  expect(isRecording(person.service.getUnsafe().surface)).toBe(true)
  person.letGo()
  person.handOver()
  await vi.waitFor(() => expect(person.done).toEqual(["paste One ", "paste Two "]))
})

it("listens only for as long as its keys say, however late it hears of them", () => {
  const person = sitDown()
  const isListening = () => isRecording(person.service.getUnsafe().surface)
  person.press()
  // The clock says 0 ms, but the 900 it is told count, so this is no tap.
  person.letGo(900)
  expect(isListening()).toBe(false)
  // Now the clock says 900 ms, but the 60 it is told make each first press a tap, after which it
  // goes on listening. The next press stops it, and letting go then changes nothing. So even
  // rounds listen and odd ones don't.
  const heard = Array.from({ length: 10 }, () => {
    person.press()
    vi.setSystemTime(Date.now() + 900)
    person.letGo(60)
    return isListening()
  })
  expect(heard).toEqual(heard.map((_, index) => index % 2 === 0))
})

it.each([
  { heldMs: 200, when: "at once: it was another shortcut", entries: 0 },
  { heldMs: 5000, when: "late: what was said counts", entries: 1 }
])("hears another key that joins $when", async ({ heldMs, entries }) => {
  const person = sitDown()
  person.press()
  await person.speak("Dear Ada", heldMs)
  person.service.handleShortcut("Interrupted")
  // After 200 ms the dictation is discarded and the surface idle, so there is no session to hand
  // over and `sessionId` would throw.
  if (isTranscribing(person.service.getUnsafe().surface)) person.handOver()
  await vi.waitFor(() => expect(person.done).toHaveLength(entries))
  expect(person.recent()).toHaveLength(entries)
})

it("never listens beside another part of the app: the last one to begin is heard", async () => {
  const person = sitDown()
  const endMessage = vi.fn()
  takeMicrophone(endMessage)
  person.press()
  expect(endMessage).toHaveBeenCalledTimes(1)
  await person.speak("Dear Ada")
  takeMicrophone(endMessage)
  expect(isTranscribing(person.service.getUnsafe().surface)).toBe(true)
  person.handOver()
  await person.settle({ outcome: "pasted" })
  // The service gives the microphone back with every surface that isn't a recording. That must not
  // end the message that has taken it over.
  expect(endMessage).toHaveBeenCalledTimes(1)
})

it("keeps the sound when the service fails, and copies its text after a retry", async () => {
  const person = sitDown()
  person.transcribe.mockRejectedValueOnce(new Error("away"))
  person.press()
  await person.speak("Dear Ada")
  person.letGo()
  person.handOver()
  await person.settle({ outcome: "not_transcribed" })
  const [failed] = person.service.getUnsafe().recent
  expect(person.recent()).toEqual(["sound"])

  const retry = { _tag: "Retry", entryId: failed!.id } as const
  person.press()
  person.service.handle(retry)
  await person.speak("Two")
  // The retry was ignored, because a recording is on the surface.
  expect(person.transcribe).toHaveBeenCalledTimes(1)
  person.service.handle({ _tag: "Discard" })
  person.service.handle(retry)
  await person.settle({ outcome: "copied" })
  // A retry has no typing place, so its text is copied and not pasted. Nothing is left of the
  // discarded `Two`.
  expect([person.done, person.recent()]).toEqual([["copy Dear Ada"], ["Dear Ada"]])
})

it("keeps what is being written down when the list is cleared", async () => {
  const person = sitDown()
  const answer = Promise.withResolvers<string>()
  person.transcribe.mockReturnValueOnce(answer.promise)
  person.press()
  await person.speak("Dear Ada")
  person.letGo()
  person.handOver()
  // The transcription has to be running before the list is cleared. Clearing discards only the
  // entries on the list, and this one isn't there until it fails.
  await vi.waitFor(() => expect(person.transcribe).toHaveBeenCalled())
  person.service.handle({ _tag: "ClearRecent" })
  answer.reject(new Error("away"))
  await person.settle({ outcome: "not_transcribed" })
  expect(person.recent()).toEqual(["sound"])
})

it("writes down what an overlay has heard that is gone", async () => {
  const person = sitDown()
  person.press()
  await person.speak("Dear Ada")
  // Nobody hands over here: the service takes what was saved so far as the whole sound.
  person.service.handlePageGone()
  await vi.waitFor(() => expect(person.done).toEqual(["paste Dear Ada "]))
})

it("offers to copy what has no place any more", async () => {
  const person = sitDown({ pasteOutcome: "elsewhere" })
  person.press()
  await person.speak("Dear Ada")
  person.letGo()
  person.handOver()
  await person.settle({ outcome: "kept" })
  const [kept] = person.service.getUnsafe().recent
  person.service.handle({ _tag: "Copy", entryId: kept!.id })
  await person.settle({ outcome: "copied" })
  expect(person.done).toEqual(["paste Dear Ada ", "copy Dear Ada"])
})

it("ends when the screen is locked, and types nothing there", async () => {
  const person = sitDown()
  person.press()
  person.letGo()
  await person.speak("Dear Ada")
  // Locking stops the dictation and marks it as left. It is still transcribed, but delivery ends
  // before the typing place or the clipboard is touched.
  person.service.setLocked(true)
  person.handOver()
  await person.settle({ outcome: "kept" })
  expect([person.done, person.recent()]).toEqual([[], ["Dear Ada"]])
})

it("gives nothing to the next person", async () => {
  const person = sitDown()
  person.press()
  await person.speak("Secret")
  const answer = Promise.withResolvers<string>()
  person.transcribe.mockReturnValueOnce(answer.promise)
  person.letGo()
  person.handOver()
  await vi.waitFor(() => expect(person.transcribe).toHaveBeenCalled())
  person.signIn()
  answer.resolve("Secret")
  // The dictation outlives the change of account, since its sound was already handed over. Its
  // text goes into the history it began in, while delivery sees another account and pastes
  // nothing.
  await vi.waitFor(() =>
    expect(person.account.history.getUnsafe()).toMatchObject([{ text: "Secret" }])
  )
  expect([person.done, person.recent()]).toEqual([[], []])
})

it("tells the next person nothing of what became of the last one’s words", async () => {
  const person = sitDown()
  person.transcribe.mockRejectedValueOnce(new Error("Its owner has gone"))
  person.press()
  await person.speak("Secret")
  person.letGo()
  person.handOver()
  await person.settle({ outcome: "not_transcribed" })
  // The outcome would otherwise stand there for 10 seconds, in sight of whoever signs in next.
  person.signIn()
  expect(person.service.getUnsafe().isVisible).toBe(false)
})

it("asks nobody twice to paste by hand, and nobody who is asked something else", async () => {
  const person = sitDown({ pasteOutcome: "copied" })
  const dictate = async () => {
    person.press()
    await person.speak("Dear Ada")
    person.letGo()
    person.handOver()
    await person.settle({ outcome: "copied" })
  }
  const raise = vi.spyOn(person.alerts, "raise")
  await dictate()
  await dictate()
  const [first, second] = raise.mock.results.map(
    ({ value }) => value as ReturnType<Alerts["raise"]>
  )
  // The second request replaces the first, so only one is open at a time.
  expect(await first!.resolution).toEqual({ type: "closed_by_raiser" })
  person.alerts.respond({ alertId: second!.alertId, actionId: "acknowledge" })
  person.alerts.raise({ title: "The disk is full", body: "", isDismissable: true, actions: [] })
  await dictate()
  // Two dictations and the test itself make three. The last dictation raises nothing while the
  // alert about the disk is open.
  expect(raise).toHaveBeenCalledTimes(3)
})

it("shows its button only to those who want it, once the app is there", () => {
  const { service } = sitDown()
  const isVisible = () => service.getUnsafe().isVisible
  service.handle({ _tag: "SetAlwaysShowButton", isShown: true })
  const before = isVisible()
  service.note({ isLaunched: true })
  const launched = isVisible()
  service.handle({ _tag: "SetOn", isOn: false })
  const off = isVisible()
  service.handle({ _tag: "SetOn", isOn: true })
  // It is switched on again here, so what hides the button is that nobody is signed in.
  service.setAccount(null)
  expect([before, launched, off, isVisible()]).toEqual([false, true, false, false])
})

it("closes the choice of microphones with what it was opened for", () => {
  const { service, press } = sitDown()
  const open = () => service.handle({ _tag: "HoldSettingsPicker", isHeld: true })
  press()
  open()
  // Each surface other than a recording also lets go of the picker, which would otherwise keep the
  // overlay in sight. Switching off below goes the same way, though nothing is being recorded
  // then.
  service.handle({ _tag: "Discard" })
  const afterwards = service.getUnsafe().isVisible
  open()
  service.handle({ _tag: "SetOn", isOn: false })
  expect([afterwards, service.getUnsafe().isVisible]).toEqual([false, false])
})
