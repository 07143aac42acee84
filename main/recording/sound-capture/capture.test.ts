/*
 * Drives a whole `Capture` through both ways of hearing a meeting: an audio helper whose faults a
 * scene sets, and a recorder window whose messages the test sends itself. Most checks count frames
 * per channel, `audio_in` for the microphone and `audio_out` for the others, and ask that both
 * counts are equal once a recording has ended. Since sound arrives in its own time, the tests poll
 * with `until` for growth and use a fixed `wait` where nothing more may come.
 */
import { setTimeout as wait } from "node:timers/promises"
import { describe, expect, vi } from "vitest"
import { RecordingChannels } from "#shared/desktop/recording/channels.ts"
import type { Fault } from "../../../stand-ins/audio-helper/readScene.ts"
import { Capture } from "./fixtures/aCapture.ts"

/**
 * Tries again every 50 ms for up to 12 s. Several such waits can add up, which is why some tests
 * set a timeout of 20 or 30 s.
 */
const until = (condition: () => void) => vi.waitFor(condition, { timeout: 12_000, interval: 50 })

/** Of each kind of machine: what is heard from the start on. */
const starts: readonly { fault: Fault; systemAudioAvailable: boolean | null }[] = [
  { fault: "probe-silent", systemAudioAvailable: false },
  { fault: "probe-garbage", systemAudioAvailable: false },
  { fault: "no-system-audio", systemAudioAvailable: false },
  { fault: "no-microphone", systemAudioAvailable: null },
  { fault: "chatty", systemAudioAvailable: true }
]

describe.concurrent("with the audio helper", (it) => {
  it("hears both sides, and keeps them equally long over a pause", async ({ expect }) => {
    const recording = new Capture({})
    for (let run = 0; run < 2; run++) {
      // The counts go on over the pause, so each run measures from its own beginning: from 40
      // frames, say, the second run has to reach 44.
      const { audio_in: before } = recording.frames
      expect(await recording.start()).toMatchObject({ systemAudioAvailable: true })
      await until(() => expect(recording.frames.audio_in).toBeGreaterThan(before + 3))
      expect(recording.capture.getLastMicChunk()).not.toBeNull()
      await recording.capture.stopCapture()
      expect(recording.frames.audio_in).toBe(recording.frames.audio_out)
    }
    const { audio_in: frameCount } = recording.frames
    // Gives late frames 300 ms to show up after the stop.
    await wait(300)
    expect(recording.frames.audio_in).toBe(frameCount)
    expect(recording.capture.getLastMicChunk()).toBeNull()
    await recording.end()
  })

  it.for(starts)("begins with $fault", async ({ fault, systemAudioAvailable }, { expect }) => {
    const recording = new Capture({ fault })
    const result = await recording.start()
    // A start that gave null is compared as null, which is the row without a microphone. The rows
    // with false do have a result, with the microphone alone.
    expect(result?.systemAudioAvailable ?? null).toBe(systemAudioAvailable)
    if (result) await until(() => expect(recording.frames.audio_in).toBeGreaterThan(3))
    await recording.end()
    expect(recording.frames.audio_in).toBe(recording.frames.audio_out)
  })

  it.for<Fault>(["dead", "garbage"])(
    "starts a helper again that is $0",
    { timeout: 20_000 },
    async (fault, { expect }) => {
      const recording = new Capture({})
      await recording.start()
      // Plain frames would prove little here: with `no-system-audio` both sides also come out
      // equally long. Only loud ones show that the others are really heard.
      await until(() => expect(recording.loudFrames.audio_out).toBeGreaterThan(3))
      recording.change({ fault })
      await wait(500)
      recording.change({})
      // Read after the fault was taken away, so the six further loud frames have to come from a
      // helper that works again.
      const { audio_out: heardBefore } = recording.loudFrames
      await until(() => expect(recording.loudFrames.audio_out).toBeGreaterThan(heardBefore + 5))
      await recording.end()
      expect(recording.frames.audio_in).toBe(recording.frames.audio_out)
    }
  )

  it(
    "goes on with the others while the microphone is missing",
    { timeout: 20_000 },
    async ({ expect }) => {
      const recording = new Capture({})
      await recording.start()
      await until(() => expect(recording.frames.audio_in).toBeGreaterThan(3))
      recording.change({ fault: "microphone-missing" })
      // The whole list is compared, so the loss may be told only once, however many attempts to
      // open the microphone fail.
      await until(() => expect(recording.heard).toEqual(["microphone lost"]))
      expect(recording.capture.getLastMicChunk()).toBeNull()
      expect(recording.frames.audio_out).toBeGreaterThan(25)
      recording.change({})
      await until(() => expect(recording.heard).toEqual(["microphone lost", "microphone back"]))
      await recording.end()
      expect(recording.frames.audio_in).toBe(recording.frames.audio_out)
    }
  )

  it(
    "tells when the others are lost for good, and hears them again when it is asked to",
    { timeout: 30_000 },
    async ({ expect }) => {
      const recording = new Capture({})
      const hearsAgain = async (channel: "audio_in" | "audio_out"): Promise<void> => {
        // The baseline is read at each call, so sound from before the restart doesn't count.
        const { [channel]: before } = recording.loudFrames
        await until(() => expect(recording.loudFrames[channel]).toBeGreaterThan(before + 3))
      }
      await recording.start()
      recording.change({ fault: "dead" })
      // Looks for this one entry only, as the loss of the microphone may stand in the list beside
      // it.
      await until(() => expect(recording.heard).toContain("others lost"))
      recording.change({ fault: "no-system-audio" })
      // Null means that neither the helper nor the recorder window could give the others. The
      // microphone has to go on all the same, which the next line checks.
      expect(await recording.capture.restartCapture()).toBeNull()
      await hearsAgain("audio_in")
      recording.change({})
      expect(await recording.capture.restartCapture()).toMatchObject({ systemAudioAvailable: true })
      await hearsAgain("audio_out")
      await recording.end()
      expect(recording.frames.audio_in).toBe(recording.frames.audio_out)
    }
  )

  it("listens again when that is asked for before it has stopped", async ({ expect }) => {
    const recording = new Capture({})
    await recording.start()
    // Not awaited on purpose: the new start falls into the middle of the stop, which must not
    // close what the start opens.
    const stopping = recording.capture.stopCapture()
    expect(await recording.start()).not.toBeNull()
    await stopping
    const { audio_out: before } = recording.frames
    await until(() => expect(recording.frames.audio_out).toBeGreaterThan(before + 3))
    const ending = recording.end()
    // Null and false are both right here, depending on how far the ending has come. Only a success
    // would be wrong.
    expect((await recording.capture.restartCapture())?.systemAudioAvailable).not.toBe(true)
    await ending
    const { audio_out: after } = recording.frames
    // A restart that outlived the end would add frames in this half second.
    await wait(500)
    expect(recording.frames.audio_out).toBe(after)
  })

  it("ends a helper that doesn't want to, also while it starts", async ({ expect }) => {
    const recording = new Capture({ fault: "stubborn" })
    // Not awaited, so that the end comes during the start. `resumeCapture` then finds that its
    // context is no longer the active one and gives null.
    const starting = recording.start()
    await recording.end()
    expect(await starting).toBeNull()
  })

  it("follows the microphone of the meeting, unless the user has chosen one", async ({
    expect
  }) => {
    const recording = new Capture({
      microphones: {
        apps: [{ identifier: "zoom", name: "ZOOM VoiceEngine", inputDevices: ["Headset"] }],
        microphones: ["Headset", "Webcam"]
      }
    })
    await recording.start()
    await until(() => expect(recording.capture.getMicrophone().active).toBe("Headset"))
    // Beside a helper the window's word on microphones is ignored. If it were heard, `active`
    // would turn null here.
    recording.window.say(RecordingChannels.MICROPHONES, { names: [], active: null })
    expect(recording.capture.getMicrophone().active).toBe("Headset")
    recording.capture.chooseMicrophone("Webcam")
    await until(() =>
      expect(recording.capture.getMicrophone()).toEqual({
        names: ["Headset", "Webcam"],
        chosen: "Webcam",
        active: "Webcam"
      })
    )
    await recording.end()
  })

  it("changes to a microphone that is chosen while it opens another", async ({ expect }) => {
    const recording = new Capture({})
    const { capture } = recording
    // Chooses from within the notice that another microphone is open. `chooseMicrophone` tells the
    // listeners again before it returns, and the check for `chosen === null` keeps that from going
    // round in circles.
    const unfollow = capture.followMicrophone(() => {
      const { active, chosen } = capture.getMicrophone()
      if (active !== null && chosen === null) capture.chooseMicrophone("Webcam")
    })
    await recording.start()
    await until(() => expect(capture.getMicrophone().active).toBe("Webcam"))
    unfollow()
    await recording.end()
  })
})

describe("through the recorder window", (it) => {
  // 1600 samples of 16 bits make 3200 bytes, at a level far enough from silence to count as loud.
  const sound = new Uint8Array(new Int16Array(1600).fill(9000).buffer)
  const ready = { systemAudioAvailable: true, isPermissionDenied: false }

  // Plays the window's part for the microphone. The chunk may come only after the request, when
  // the start is waiting for it. The promise settles with the whole start, so a caller that still
  // has to report the speakers must not await it at once.
  async function startThere(recording: Capture) {
    const { window } = recording
    const starting = recording.start()
    await until(() =>
      expect(window.sent).toContainEqual([
        RecordingChannels.START_MIC_CAPTURE,
        { deviceNames: [], reason: "start" }
      ])
    )
    window.say(RecordingChannels.MIC_STREAM_STARTED)
    window.say(RecordingChannels.MIC_CHUNK, sound)
    return starting
  }

  it("hears both sides, and opens them again when the page was loaded again", async () => {
    // Not Linux, where the window is never asked for the speakers.
    const recording = new Capture(null, "win32")
    const { window } = recording
    const starting = startThere(recording)
    await until(() =>
      expect(window.sent).toContainEqual([RecordingChannels.START_SYSTEM_CAPTURE, undefined])
    )
    window.say(RecordingChannels.CAPTURE_READY, ready)
    expect(await starting).toMatchObject({ systemAudioAvailable: true })
    window.say(RecordingChannels.SYSTEM_CHUNK, sound)
    window.say(RecordingChannels.SYSTEM_CHUNK, "no sound")
    // Emptied so that the two messages expected below are just the requests for the microphone and
    // the speakers after the reload.
    window.sent.length = 0
    window.reload()
    await until(() => expect(window.sent).toHaveLength(2))
    window.say(RecordingChannels.MIC_CHUNK, sound)
    window.say(RecordingChannels.CAPTURE_READY, ready)
    // Lets the reopening finish first. While it still waits, an error would only settle that wait
    // as false, and "others lost" would not be told.
    await wait(0)
    window.say(RecordingChannels.SYSTEM_CAPTURE_ERROR, "No source")
    await until(() => expect(recording.heard).toEqual(["others lost"]))
    await recording.end()
    expect(recording.frames.audio_in).toBe(recording.frames.audio_out)
    expect(recording.loudFrames.audio_out).toBeGreaterThan(0)
    // The end sends a stop of its own. Without this the check below could not tell it from the
    // answer to the late readiness.
    window.sent.length = 0
    window.say(RecordingChannels.CAPTURE_READY, ready)
    expect(window.sent).toEqual([[RecordingChannels.STOP, undefined]])
  })

  it("knows the microphones that the window can hear with", async () => {
    const recording = new Capture(null)
    const { window, capture } = recording
    await until(() =>
      expect(window.sent).toContainEqual([RecordingChannels.LIST_MICROPHONES, undefined])
    )
    const names = ["Headset", "Webcam"]
    window.say(RecordingChannels.MICROPHONES, { names, active: null })
    expect(capture.getMicrophone()).toEqual({ names, chosen: null, active: null })
    await startThere(recording)
    window.say(RecordingChannels.MICROPHONES, { names, active: "Headset" })
    expect(capture.getMicrophone().active).toBe("Headset")
    capture.chooseMicrophone("Webcam")
    // No wait is needed, since the choice sends its request before `chooseMicrophone` returns.
    expect(window.sent.at(-1)).toEqual([
      RecordingChannels.START_MIC_CAPTURE,
      { deviceNames: ["Webcam"], reason: "mic_chosen" }
    ])
    await recording.end()
  })

  it("asks for no speakers on Linux, where a person would have to choose them each time", async () => {
    const recording = new Capture(null)
    // The window capture gives null on Linux, and the start turns that into false rather than
    // failing.
    expect(await startThere(recording)).toMatchObject({ systemAudioAvailable: false })
    await recording.end()
  })
})
