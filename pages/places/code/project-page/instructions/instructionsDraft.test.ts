/*
 * Tests the draft behind the instructions field: delayed saving, recovery after failures and
 * restarts, and conflicts with texts from elsewhere. A helper builds the draft around a fake
 * service and a fake disk, plain objects that a test can read or change at any moment. Fake timers
 * drive the pause before a save, and a second draft opened with the first one's disk content plays
 * a restart.
 */
import { afterEach, beforeEach, expect, it, vi } from "vitest"
import { InstructionsDraft, type KeptInstructions } from "../../../../coding/projects/index.ts"

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

/**
 * saved is where both the service and the draft start, and kept is what an earlier run left on
 * disk. The switches on service are read at each save, so they can be turned after opening.
 */
function open(saved = "", kept: KeptInstructions | null = null) {
  const service = { text: saved, isAway: false, losesAnswers: false, saves: 0 }
  const disk: { kept: KeptInstructions | null } = { kept }
  const draft = new InstructionsDraft(saved, kept, {
    read: async () => service.text,
    async save(text) {
      // Counted before the checks below, so failed attempts count too.
      service.saves++
      if (service.isAway) throw new Error("Away")
      // It takes away blanks at the end.
      service.text = text.trimEnd()
      // The text is already stored here, yet the draft sees only a failure.
      if (service.losesAnswers) throw new Error("Lost")
      return service.text
    },
    keep: (next) => {
      disk.kept = next
    }
  })
  return { draft, service, disk }
}

it("saves a moment after the last letter, and what was typed meanwhile after it", async () => {
  const { draft, service, disk } = open()
  for (const text of ["P", "Pr", "Prices "]) draft.change(text)
  expect(draft.getState().status).toBe("saving")
  // After 700 ms no request has gone out yet when more is typed. Another 1000 ms later a single
  // save has carried the whole text.
  await vi.advanceTimersByTimeAsync(700)
  draft.change("Prices are ")
  expect(service.saves).toBe(0)
  await vi.advanceTimersByTimeAsync(1000)
  expect(service).toMatchObject({ text: "Prices are", saves: 1 })
  expect(draft.getState()).toMatchObject({ status: "saved", text: "Prices are " })
  // The service's own way to write it changes nothing under the user's hands.
  draft.takeIn("Prices are")
  expect(draft.getState().text).toBe("Prices are ")
  expect(disk.kept).toBeNull()
})

it("goes on after a failure, and after a restart in the middle of one", async () => {
  const { draft, service, disk } = open("old")
  service.isAway = true
  draft.change("new")
  expect(await draft.flush()).toBe(false)
  expect(draft.getState()).toMatchObject({ status: "error", text: "new" })

  // The disk still holds the failed "new" while this service starts at "old". The second draft has
  // to send it by itself, without a change or a flush.
  const later = open("old", disk.kept)
  await vi.advanceTimersByTimeAsync(1000)
  expect(later.service.text).toBe("new")
  expect(later.disk.kept).toBeNull()
})

it("knows its own text again when only the answer was lost", async () => {
  const { draft, service, disk } = open("old")
  service.losesAnswers = true
  draft.change("new")
  await draft.flush()
  draft.change("newer")
  // "new" is what the draft sent without getting an answer. Neither the restarted draft nor the
  // running one may take it for somebody else's text.
  expect(open("new", disk.kept).draft.getState()).toMatchObject({ text: "newer", theirs: null })
  draft.takeIn("new")
  expect(draft.getState()).toMatchObject({ text: "newer", theirs: null })
})

it("looks what others have written before it saves after a pause", async () => {
  const { draft, service } = open("old")
  service.text = "theirs"
  draft.change("old!")
  // Nobody calls takeIn here. The draft finds "theirs" by reading before it saves, so saves stays
  // at 0.
  await vi.advanceTimersByTimeAsync(1000)
  expect(service).toMatchObject({ text: "theirs", saves: 0 })
  expect(draft.getState()).toMatchObject({ text: "old!", theirs: "theirs" })
})

it("asks when somebody else has written too, and saves nothing until then", async () => {
  const { draft, service, disk } = open("old")
  draft.change("mine")
  // Changes the service and tells the draft in one step, as the value of an assignment is the
  // assigned text.
  const takeIn = (text: string) => draft.takeIn((service.text = text))
  takeIn("theirs")
  await vi.advanceTimersByTimeAsync(10_000)
  expect(service.saves).toBe(0)
  expect(draft.getState()).toMatchObject({ text: "mine", theirs: "theirs" })
  // The conflict outlives a restart, because the kept record is enough to find it again.
  expect(open("theirs", disk.kept).draft.getState().theirs).toBe("theirs")
  draft.keepMine()
  // keepMine saves without the typing pause, so advancing by zero is enough to let the promises
  // settle.
  await vi.advanceTimersByTimeAsync(0)
  expect(service.text).toBe("mine")

  draft.change("mine again")
  takeIn("theirs again")
  draft.takeTheirs()
  expect(draft.getState()).toMatchObject({ text: "theirs again", theirs: null })
  // "mine again" must not be sent any more after takeTheirs, and flush still answers true.
  expect(await draft.flush()).toBe(true)
  expect(service.text).toBe("theirs again")
})
