/*
 * Clicks through the storage settings in a browser and checks both what people read and which
 * commands reach the example process. Each test gives that process its answers, mounts the
 * settings or the low disk warning with the toaster, and then acts by role and visible text. The
 * process can also send events of its own, which is how figures change while a dialog is open. The
 * order of clicks and waits matters: each expectation waits until the page has caught up.
 */
import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../../../../base/design-system/gallery/mount.tsx"
import { SivoInternalToaster } from "../../../../base/design-system/index.ts"
import { RpcRuntimeProvider } from "../../../../base/rpc/index.ts"
import { aUsage } from "./examples/aSnapshot.ts"
import { aMeasuringProcess, aUsedDisk, ExampleStorage } from "./examples/ExampleStorage.tsx"
import { LowDiskWarning } from "./LowDiskWarning.tsx"

const show = (main: ReturnType<typeof aMeasuringProcess>) =>
  mount(
    <>
      <ExampleStorage main={main} />
      <SivoInternalToaster />
    </>
  )

/**
 * Reading and refreshing happen without a click, so they are left out; what remains is what
 * somebody asked for, in order.
 */
const commandsOf = ({ asked }: ReturnType<typeof aMeasuringProcess>) =>
  asked.filter(([tag]) => tag !== "localCodeStorage.read" && tag !== "localCodeStorage.refresh")

// Unticking the second session must not lower the promise: it was started by the first, and goes
// along with it.
it("promises what the ticked sessions free, also when the figures change meanwhile", async () => {
  const disk = aUsedDisk()
  const main = aMeasuringProcess(disk, {
    answers: {
      "localCodeStorage.archive": () => ({
        ok: true,
        value: { archived: ["berths", "tests"], refused: [] }
      })
    }
  })
  await show(main)
  await userEvent.click(page.getByRole("button", { name: "Archive…" }))
  const dialog = page.getByRole("alertdialog", { name: "Archive inactive sessions?" })
  await expect.element(dialog.getByText("Frees 1.6 GB")).toBeVisible()

  // The other one has started it, and takes it along.
  await userEvent.click(dialog.getByRole("checkbox", { name: "Write tests for the tides" }))
  await expect
    .element(dialog.getByText(/^Also the session.*: Write tests for the tides$/))
    .toBeVisible()
  await expect.element(dialog.getByText("Frees 1.6 GB")).toBeVisible()

  // The snapshot has to be a new object. `indexStorage` remembers its index by snapshot, so
  // putting a new list into the old one would still give the old worktrees.
  const worktrees = disk.worktrees.map((worktree) =>
    worktree.id === "harbour/berths" ? { ...worktree, bytes: 95_000_000 } : worktree
  )
  const update = aUsage({ ...disk, worktrees, measuredAt: Date.now() })
  main.tell("localCodeStorage.events", { type: "scan", update })
  await expect.element(dialog.getByText("Frees 400 MB")).toBeVisible()
  // New figures must not bring back a tick that somebody has removed.
  await expect
    .element(dialog.getByRole("checkbox", { name: "Write tests for the tides" }))
    .not.toBeChecked()

  await userEvent.click(dialog.getByRole("button", { name: "Archive 1 session" }))
  await expect.element(page.getByText("2 sessions archived")).toBeVisible()
  // Only the ticked session is sent, with the estimate last shown, 400 MB. The toast counts 2
  // because it goes by the answer, which includes the one taken along.
  expect(commandsOf(main)).toEqual([
    [
      "localCodeStorage.archive",
      {
        sessionIds: ["berths"],
        source: "review",
        suggestedCount: 2,
        estimatedFreedBytes: 400_000_000
      }
    ]
  ])
})

// The first answer fails and the retry sends the same request again. The second is only partly a
// success: one session is removed and one kept, so a success and a warning appear together, and
// the failure notice is gone.
it("asks again for what was not done, and says what stays", async () => {
  let isAway = true
  const value = { removed: ["logo"], kept: ["tides"], freedBytes: 820_000, freedBytesAtLeast: true }
  const main = aMeasuringProcess(aUsedDisk(), {
    answers: {
      "localCodeStorage.deleteSessions": () =>
        isAway ? { ok: false, error: {} } : { ok: true, value }
    }
  })
  await show(main)
  for (const name of ["Try another logo", "Show the tides of the next two weeks"]) {
    await userEvent.click(page.getByRole("checkbox", { name }))
  }
  await userEvent.click(page.getByRole("region", { name: "Selection" }).getByText("Delete…"))
  await userEvent.click(page.getByRole("button", { name: "Delete 2 sessions" }))
  await expect.element(page.getByRole("alert").getByText("That did not work")).toBeVisible()
  // The answer reads this on each call, so changing it here is enough for the retry to succeed.
  isAway = false
  await userEvent.click(page.getByRole("button", { name: "Try again" }))
  await expect.element(page.getByText("At least 820 kB are free again.")).toBeVisible()
  await expect.element(page.getByText(/^1 session stays/)).toBeVisible()
  await expect.element(page.getByRole("alert")).not.toBeInTheDocument()
})

// The first request goes out without changes and comes back with the entry as uncommitted; only
// the confirmed question sends the second.
it("removes work that is nowhere else after a question, and never what its user has made", async () => {
  const id = "harbour/old-pier"
  // Both answers have the same shape, and `withChanges` picks between them.
  const kept = { removed: [], uncommitted: [id], tooLarge: [], freedBytes: 0 }
  const removed = { removed: [id], uncommitted: [], tooLarge: [], freedBytes: 290_000_000 }
  const main = aMeasuringProcess(aUsedDisk(), {
    answers: {
      "localCodeStorage.cleanUp": (payload) => ({
        ok: true,
        value: (payload as { readonly withChanges: boolean }).withChanges ? removed : kept
      })
    }
  })
  await show(main)
  await userEvent.click(page.getByRole("button", { name: "Clean up…" }))
  await expect.element(page.getByText(/Made by you, so it stays/)).toBeVisible()
  await userEvent.click(page.getByRole("button", { name: `Show in the folder: ${id}` }))
  // One entry, although the list also shows one made by the user: that one is not counted.
  await userEvent.click(page.getByRole("button", { name: "Remove 1 entry" }))
  await userEvent.click(page.getByRole("button", { name: "Remove with the changes" }))
  await expect.element(page.getByText("290 MB are free again.")).toBeVisible()
  const chosen = { worktreeIds: [id], folderIds: [] }
  // The full order is compared, so a clean-up with changes that came before the question would
  // fail here.
  expect(commandsOf(main)).toEqual([
    ["localCodeStorage.reveal", { entryId: `worktree:${id}` }],
    ["localCodeStorage.cleanUp", { ...chosen, withChanges: false }],
    ["localCodeStorage.cleanUp", { ...chosen, withChanges: true }]
  ])
})

// The warning is mounted without the settings, since it needs only the runtime and appears on an
// event.
it("warns of a full disk until somebody has read it", async () => {
  const main = aMeasuringProcess()
  await mount(
    <RpcRuntimeProvider runtime={main.runtime}>
      <LowDiskWarning />
      <SivoInternalToaster />
    </RpcRuntimeProvider>
  )
  main.tell("localCodeStorage.lowDisk", { freeBytes: 3.2e9, totalBytes: 252e9 })
  await expect.element(page.getByText(/^3.2 GB are left of 252 GB/)).toBeVisible()
  await userEvent.click(page.getByRole("button", { name: "Not now" }))
  await expect.element(page.getByText(/are left of/)).not.toBeInTheDocument()
  // Closing the warning has to tell the process, too, exactly once and without a payload.
  expect(commandsOf(main)).toEqual([["localCodeStorage.dismissLowDisk", undefined]])
})
