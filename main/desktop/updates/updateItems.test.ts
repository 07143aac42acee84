/*
 * Plays one update from start to finish and reads the menu entries at each stage: before the
 * service is there, when idle, while downloading and when ready. The entries take no service as a
 * parameter, so the test first hands its own to initializeUpdates, through which updateItems finds
 * it.
 */
import { Effect } from "effect"
import { expect, it } from "vitest"
import type { MenuEntry } from "#desktop-shell"
import { playUpdates } from "./fixtures/playUpdates.ts"
import { initializeUpdates } from "./initializeUpdates.ts"
import { trayUpdateItems, updateItems } from "./updateItems.ts"
import { UpdatesService } from "./UpdatesService.ts"

/** What a menu shows of them; a label in brackets cannot be chosen. */
const shown = (entries: readonly MenuEntry[]): readonly string[] =>
  entries.flatMap((entry) => {
    // An entry that leaves out `isVisible` or `isEnabled` counts as visible and enabled, so only
    // an explicit false hides or brackets it.
    if (entry.type !== "action" || entry.isVisible === false) return []
    return entry.isEnabled === false ? `(${entry.label})` : entry.label
  })
const inMenu = () =>
  shown([
    updateItems.checkForUpdateItem(),
    updateItems.restartAndInstallItem(),
    updateItems.releaseNotesItem()
  ])

it("offers in the menus what can be done at the moment", () =>
  playUpdates(
    (updates, { feed, emit, opened, calls }) =>
      Effect.gen(function* () {
        // Without a ready service the entries can still be built, but all three are hidden.
        expect(inMenu()).toEqual([])
        // Provides the service under test to whatever effect is run, so the menus and the test
        // look at the same state.
        const runtime = {
          runPromise: <Value, Failure>(effect: Effect.Effect<Value, Failure, UpdatesService>) =>
            Effect.runPromise(Effect.provideService(effect, UpdatesService, updates))
        }
        yield* Effect.promise(() => initializeUpdates(runtime))
        // The second call must not set the updater up again, hence the single `setChannel` below.
        yield* Effect.promise(() => initializeUpdates(runtime))
        expect(calls.filter(([name]) => name === "setChannel")).toHaveLength(1)
        expect(inMenu()).toEqual(["Check for updates", "What’s new"])

        feed.answer = async () => "1.3.0"
        yield* updates.requestCheck
        // The busy entry stays visible but disabled, which gives the brackets; the restart entry
        // is filtered out until the download is finished.
        expect(shown(trayUpdateItems())).toEqual(["(Downloading an update…)"])
        emit("update-downloaded", "1.3.0")
        expect(inMenu()).toEqual(["Restart to install 1.3.0", "What’s new"])

        const notes = updateItems.releaseNotesItem()
        // The check narrows the union of entry types, as not every entry has an `onClick`.
        if (notes.type === "action") notes.onClick(null)
        expect(opened).toEqual(["https://oska.test/notes"])
      }),
    { updater: { releaseNotesPage: "https://oska.test/notes" } }
  ))
