/*
 * Kills one program of a running recording at a chosen moment and expects the meeting to be saved
 * without faults and with hardly any sound lost. The programs are built and the sound server is
 * started once, and all cases share them. Without a sound server the whole suite is skipped.
 */
import { rmSync } from "node:fs"
import { afterAll, beforeAll, describe, expect, it } from "vitest"
import { hasSoundServer, SoundServer } from "../sound-capture/fixtures/SoundServer.ts"
import { buildRecordingPrograms } from "./fixtures/buildRecordingPrograms.ts"
import { killARecording, type Kill } from "./fixtures/killARecording.ts"

// `npm run bench -- recording-crashes` kills hundreds, at all moments.
describe.skipIf(!hasSoundServer)("with sound", () => {
  const sound = new SoundServer()
  let programs = ""

  beforeAll(async () => {
    programs = await buildRecordingPrograms()
    await sound.start()
  })
  afterAll(async () => {
    await sound.stop()
    rmSync(programs, { recursive: true, force: true })
  })

  // The cases run at the same time, so they must not change what they share: the built programs
  // and the sound environment.
  it.concurrent.each<Kill>([
    { victim: "main process", after: "start", delayMs: 2600, recordForMs: 9000 },
    { victim: "main process", after: "stop", delayMs: 400, recordForMs: 1500 },
    { victim: "encoder", after: "start", delayMs: 1500, recordForMs: 3000 },
    { victim: "encoder", after: "stop", delayMs: 0, recordForMs: 1500 },
    { victim: "audio helper", after: "start", delayMs: 1500, recordForMs: 3000 }
  ])("saves a meeting once whose $victim was killed after its $after", async (kill) => {
    const { faults, missingSound } = await killARecording(programs, sound.environment, kill)
    expect(faults).toEqual([])
    // A page, and the frame on its way.
    expect(missingSound).toBeLessThanOrEqual(1.1)
  })
})
