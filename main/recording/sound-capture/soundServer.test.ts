/*
 * Runs the real helper against a sound server and tells by pure tones whether each side of a call
 * lands in its own channel. The user's tone is played into the microphone and the others' into the
 * speakers; the frames that come out are kept and searched for both. The tests share one server
 * and one folder, so what a test loads or plugs in lasts beyond it. They are skipped where there
 * is no sound server.
 */
import { chmodSync, mkdtempSync, rmSync, writeFileSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { afterAll, beforeAll, expect, it, vi } from "vitest"
import { SAMPLE_RATE, type DesktopAudioChannel } from "#shared/records/meetings/audioChannels.ts"
import type { Command } from "../../base/app/index.ts"
import { hasSoundServer, SoundServer } from "./fixtures/SoundServer.ts"
import { MicMonitor } from "./microphones/MicMonitor.ts"
import { CaptureSources } from "./sources/CaptureSources.ts"
import { AudioStreams } from "./streams/AudioStreams.ts"
import { toSamples } from "./streams/samples.ts"

/**
 * Two pitches, so that a frame shows by itself which side it was taken from.
 */
const [userHz, othersHz] = [1000, 440]
const folder = mkdtempSync(join(tmpdir(), "oska-tones-"))
const server = new SoundServer()

const until = (condition: () => void) => vi.waitFor(condition, { timeout: 10_000 })

/** A file with half a minute of one tone. */
function makeTone(hz: number): string {
  const path = join(folder, String(hz))
  // The peak of 8000 is about a quarter of what 16 bits hold, so nothing clips.
  const samples = Int16Array.from(
    { length: 30 * SAMPLE_RATE },
    (_, index) => 8000 * Math.sin((2 * Math.PI * hz * index) / SAMPLE_RATE)
  )
  // Bare samples without any header: whoever plays the file has to be told the format.
  writeFileSync(path, samples)
  return path
}

/** Whether a tone is in a frame, also as little of it as a syllable through a door. */
function hasTone(frame: Uint8Array, hz: number): boolean {
  // Correlates the frame with a cosine and a sine of the wanted pitch. Using both makes the result
  // independent of where in its wave the tone begins.
  let [re, im] = [0, 0]
  const samples = toSamples(frame)
  for (const [index, sample] of samples.entries()) {
    const angle = (2 * Math.PI * hz * index) / SAMPLE_RATE
    re += sample * Math.cos(angle)
    im += sample * Math.sin(angle)
  }
  // A tone with peak A gives about A / 2: the full 8000 yields some 4000, and the limit of 200 is
  // passed from a peak of about 400. An empty frame gives NaN, which counts as no tone.
  return Math.hypot(re, im) / samples.length > 200
}

beforeAll(async () => {
  if (hasSoundServer) await server.start()
}, 20_000)
afterAll(async () => {
  await server.stop()
  rmSync(folder, { recursive: true, force: true })
})

/** Listens to both sides, and keeps all that it hears. */
async function listen(helperCommand: Command) {
  /** Microphones, one after the other. */
  const heard: string[] = []
  const sources = new CaptureSources({
    helperCommand,
    platform: "linux",
    dismissRendererLoopback: () => {},
    restartRendererLoopback: () => {},
    onMicMissing: () => {},
    onMicBack: () => {},
    onMicDevice: (name) => heard.push(name ?? "nothing")
  })
  const streams = new AudioStreams(sources)
  const frames: Record<DesktopAudioChannel, Uint8Array[]> = { audio_in: [], audio_out: [] }
  const hears = (channel: DesktopAudioChannel, hz: number): boolean => {
    // Only the newest frame counts, so the answer can turn false again once a tone has ended.
    const [frame] = frames[channel].slice(-1)
    return frame !== undefined && hasTone(frame, hz)
  }
  const source = await streams.start(
    {
      onFrame: (channel, frame) => frames[channel].push(frame),
      onSystemChunk: () => {},
      onSystemError: () => {}
    },
    null
  )
  // With a fallback to the recorder window, the tests would wait in vain for the speakers' frames,
  // so this fails at once.
  expect(source).toBe("native")
  return { sources, streams, heard, frames, hears }
}

it.skipIf(!hasSoundServer)("hears both sides where nobody can tell who listens", async () => {
  // Older ones know no JSON.
  const pactl = join(folder, "pactl")
  // Stands in for pactl: it fails when asked for a format, and hands all else to the real one. It
  // cuts the first entry, this folder, from PATH before that; otherwise it would call itself
  // without end.
  writeFileSync(pactl, '#!/bin/sh\n[ "$1" = -f ] && exit 1\nPATH="${PATH#*:}" exec pactl "$@"\n')
  chmodSync(pactl, 0o755)
  const { program, args } = server.helperCommand
  const path = `PATH=${folder}:${process.env["PATH"]}`
  // The new PATH goes ahead of the other arguments, which needs a program that takes assignments
  // there, as env does.
  const { streams, hears } = await listen({ program, args: [path, ...args] })
  const voices = [
    server.play("speakers", makeTone(othersHz)),
    server.play("mouth", makeTone(userHz))
  ]
  await until(() => expect(hears("audio_in", userHz) && hears("audio_out", othersHz)).toBe(true))
  await streams.stop()
  for (const voice of voices) voice.kill()
})

it.skipIf(!hasSoundServer)(
  "hears each side where it belongs, whatever is plugged in and out",
  { timeout: 60_000 },
  async () => {
    const { sources, streams, heard, frames, hears } = await listen(server.helperCommand)
    const speakers = server.play("speakers", makeTone(othersHz))
    server.play("mouth", makeTone(userHz))
    await until(() => expect(hears("audio_in", userHz) && hears("audio_out", othersHz)).toBe(true))

    // Whoever changes the microphone misses nothing that is said meanwhile.
    const second =
      "source_name=second master=mouth.monitor source_properties=device.description=Headset"
    // The arguments are split at spaces, so no value among them may contain one.
    server.pactl("load-module", "module-remap-source", ...second.split(" "))
    const { length: changedAt } = frames.audio_out
    await sources.setMicDeviceName("Headset")
    await until(() => expect(heard).toEqual(["Tischgerät", "Headset"]))
    await until(() => expect(frames.audio_out.length).toBeGreaterThan(changedAt + 10))
    // Every frame since the change has to carry the others' tone: a single gap while the
    // microphone is switched would fail here.
    expect(frames.audio_out.slice(changedAt).every((frame) => hasTone(frame, othersHz))).toBe(true)
    server.pactl("unload-module", "module-remap-source")
    server.plugMicrophoneIn()
    await until(() => expect(heard.at(-1)).toBe("Tischgerät"))
    // Emptied, so that the next check sees just what unplugging brings about.
    heard.length = 0

    // The server now has whoever listened to the microphone hear the speakers.
    server.plugMicrophoneOut()
    await until(() => expect(heard).toEqual(["nothing"]))
    // The others are heard without it, also by a helper that has to begin anew.
    expect(await sources.restartNative()).toBe("native")
    await until(() => expect(hears("audio_out", othersHz)).toBe(true))
    const { length: unpluggedAt } = frames.audio_in
    // Frames for the microphone's side have to keep coming although no microphone is there.
    await until(() => expect(frames.audio_in.length).toBeGreaterThan(unpluggedAt + 10))
    server.plugMicrophoneIn()
    await until(() =>
      expect(frames.audio_in.slice(unpluggedAt + 10).some((frame) => hasTone(frame, userHz))).toBe(
        true
      )
    )

    server.pactl("set-default-sink", "headphones")
    speakers.kill()
    // The tone on the old speakers has ended and nothing plays on the headphones yet. This silence
    // has to come first, or the next check could pass on an old frame.
    await until(() => expect(hears("audio_out", othersHz)).toBe(false))
    server.play("headphones", makeTone(othersHz))
    await until(() => expect(hears("audio_out", othersHz)).toBe(true))

    // The server is started again in the middle of the recording, so the tones have to be played
    // anew, while the recording must recover by itself.
    await server.start()
    server.play("speakers", makeTone(othersHz))
    server.play("mouth", makeTone(userHz))
    const { length: restartedAt } = frames.audio_in
    await until(() => expect(frames.audio_in.length).toBeGreaterThan(restartedAt + 10))
    await until(() => expect(hears("audio_in", userHz) && hears("audio_out", othersHz)).toBe(true))

    await streams.stop()
    // Both channels must be equally long after all these changes, or the two sides would drift
    // apart in time.
    expect(frames.audio_in.length).toBe(frames.audio_out.length)
    expect(frames.audio_in.filter((frame) => hasTone(frame, othersHz))).toHaveLength(0)
    // With a new microphone it moves who listened to the speakers, and tells so a moment later.
    expect(frames.audio_out.filter((frame) => hasTone(frame, userHz)).length).toBeLessThan(3)
  }
)

it.skipIf(!hasSoundServer)("tells which other programs listen, and to what", async () => {
  const reports: unknown[] = []
  const unfollow = new MicMonitor(server.helperCommand).follow((report) => reports.push(report))
  const microphones = ["Tischgerät"]
  // The first report comes without any change. Each later check cuts off the reports already seen
  // and expects exactly one new one, so a repeated report fails too.
  await vi.waitFor(() => expect(reports).toEqual([{ apps: [], microphones }]), { timeout: 5000 })
  const endListening = server.listenElsewhere()
  const app = { identifier: "pacat", name: "parec", inputDevices: microphones }
  await vi.waitFor(() => expect(reports.slice(1)).toEqual([{ apps: [app], microphones }]))
  endListening()
  await vi.waitFor(() => expect(reports.slice(2)).toEqual([{ apps: [], microphones }]))
  unfollow()
})
