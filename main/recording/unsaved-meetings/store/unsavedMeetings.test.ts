/*
 * Runs the store of unsaved meetings, and the takeover of older transcripts, against real files in
 * a fresh temporary folder for each test. Tests often open a second store on the same folder: it
 * knows only what has reached the disk, whereas the first may still hold changes in memory.
 * Damage, outside edits and a disk that refuses writes are staged by changing the files directly.
 */
import { mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { afterEach, beforeEach, expect, it } from "vitest"
import { getSessionFolder } from "../artifacts/folders.ts"
import { aMeeting } from "../fixtures/aMeeting.ts"
import { migrateLegacyTranscripts } from "./migrateLegacyTranscripts.ts"
import { UnsavedMeetings } from "./UnsavedMeetings.ts"

let folder = ""
const file = () => join(folder, "meetings.json")
const read = () => JSON.parse(readFileSync(file(), "utf8")) as { meetings: object }

beforeEach(() => void (folder = mkdtempSync(join(tmpdir(), "unsaved-"))))
afterEach(() => rmSync(folder, { recursive: true, maxRetries: 5 }))

it("keeps what it doesn't understand, and takes changes from outside", async () => {
  const odd = { from: "a later version" }
  writeFileSync(file(), JSON.stringify({ meetings: { odd } }))
  const store = new UnsavedMeetings(folder)
  expect(store.saveUnsavedMeeting(aMeeting())).toBe(true)
  await store.changeUnsavedMeeting(
    aMeeting().id,
    (meeting) => ({ ...meeting, title: "Plan" }),
    "checkpoint"
  )
  expect(read()).toEqual({ meetings: { odd, [aMeeting().id]: aMeeting({ title: "Plan" }) } })
  expect(new UnsavedMeetings(folder).readUnsavedMeetings()).toEqual([aMeeting({ title: "Plan" })])

  // Not awaited yet: the file is replaced from outside while this change is under way. The meeting
  // it is meant for is gone by then, and the change must not bring it back.
  const checkpoint = store.changeUnsavedMeeting(
    aMeeting().id,
    (meeting) => ({ ...meeting, title: "Too late" }),
    "checkpoint"
  )
  writeFileSync(file(), JSON.stringify({ meetings: { odd, mine: aMeeting({ id: "mine" }) } }))
  await checkpoint
  expect(store.readUnsavedMeetings().map(({ id }) => id)).toEqual(["mine"])
  // No temporary file of a write may stay behind.
  expect(readdirSync(folder)).toEqual(["meetings.json"])
})

it("loses no meeting that begins while the disk takes nothing", async () => {
  const store = new UnsavedMeetings(folder)
  store.deleteUnreferencedRecordingArtifacts()
  rmSync(folder, { recursive: true, maxRetries: 5 })
  // A plain file in the folder's place makes writes below that path fail, whichever user runs the
  // test.
  writeFileSync(folder, "")
  const { id } = aMeeting()
  expect(store.saveUnsavedMeeting(aMeeting())).toBe(false)
  await store.changeUnsavedMeeting(id, (meeting) => ({ ...meeting, title: "Plan" }))
  expect(store.find(id)?.title).toBe("Plan")
  // With the path free again, the next change has to create the folder and write the whole
  // meeting. The title checked below was set while nothing could be written.
  rmSync(folder)
  await store.changeUnsavedMeeting(id, (meeting) => ({ ...meeting, status: "success" }))
  expect(new UnsavedMeetings(folder).find(id)?.title).toBe("Plan")
})

it("takes over what an earlier version has kept, and leaves it there until it has", () => {
  const path = join(folder, "earlier.json")
  const { id, owner, status, transcript } = aMeeting()
  const earlier = {
    id,
    owner,
    status,
    transcript,
    title: null,
    endedAt: "2027-03-04T10:00:00.000Z"
  }
  // The second entry has a number for its id, so it fails the schema and must be missing from the
  // result.
  writeFileSync(path, JSON.stringify({ transcripts: { [id]: earlier, odd: { id: 1 } } }))
  // A store that refuses everything: were the file removed here, the real store below would find
  // nothing to take over.
  migrateLegacyTranscripts({ saveUnsavedMeeting: () => false }, path)
  const store = new UnsavedMeetings(folder)
  migrateLegacyTranscripts(store, path)
  expect(store.readUnsavedMeetings()).toMatchObject([{ ...earlier, generateTitle: true }])
  expect(readdirSync(folder)).toEqual(["meetings.json"])
})

it("lets no checkpoint undo a later change", async () => {
  const store = new UnsavedMeetings(folder)
  store.saveUnsavedMeeting(aMeeting())
  const { id } = aMeeting()
  // All twenty changes start without waiting for each other. Numbers 0, 3, 6 and so on to 18 are
  // plain, the others checkpoints, and each appends its last digit to the title. A change that is
  // lost, repeated or out of order therefore shows in the final string.
  const writes = Array.from({ length: 20 }, (_, number) =>
    store.changeUnsavedMeeting(
      id,
      (meeting) => ({ ...meeting, title: `${meeting.title ?? ""}${number % 10}` }),
      number % 3 === 0 ? "plain" : "checkpoint"
    )
  )
  await Promise.all(writes)
  expect(new UnsavedMeetings(folder).find(id)?.title).toBe("01234567890123456789")
})

it("deletes sound that nobody needs, but none while it can't tell whose it is", () => {
  const needed = getSessionFolder(folder, "needed")
  const recordingArtifacts = [{ channel: "audio_in" as const, filePath: join(needed, "a.ogg") }]
  for (const path of [needed, getSessionFolder(folder, "old")]) mkdirSync(path, { recursive: true })
  const store = new UnsavedMeetings(folder)
  store.saveUnsavedMeeting(aMeeting({ recordingArtifacts }))
  store.deleteUnreferencedRecordingArtifacts()
  expect(readdirSync(join(folder, "recordings"))).toEqual(["needed"])

  // Without its last nine characters the file is no longer valid JSON, so the store can't know
  // which recordings are still referenced. It has to keep the sound and set the damaged file aside
  // under another name.
  writeFileSync(file(), readFileSync(file(), "utf8").slice(0, -9))
  const damaged = new UnsavedMeetings(folder)
  damaged.deleteUnreferencedRecordingArtifacts()
  expect(readdirSync(join(folder, "recordings"))).toEqual(["needed"])
  expect(readdirSync(folder).some((name) => name.startsWith("meetings.damaged-"))).toBe(true)

  // A meeting may name a file outside the recordings folder, and deleting its sound must leave
  // that other folder alone.
  const elsewhere = join(folder, "photos")
  mkdirSync(elsewhere)
  store.deleteRecordingArtifacts(
    aMeeting({ recordingArtifacts: [{ channel: "audio_in", filePath: join(elsewhere, "a.ogg") }] })
  )
  expect(readdirSync(folder)).toContain("photos")
})
