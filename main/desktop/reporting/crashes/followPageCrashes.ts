import { Effect } from "effect"
import { setTimeout as pause } from "node:timers/promises"
import type { Page } from "#desktop-shell"
import { listen } from "../../../base/app/index.ts"
import { captureEvent } from "../../../base/telemetry/index.ts"
import { listDumps, takeCrashedModule } from "./crashDumps.ts"

/** The browser writes a dump while the page is gone already. */
const tries = 10
const pauseMs = 300

/** Reports each crash of the page once, with the program that it happened in. */
export const followPageCrashes = Effect.fnUntraced(function* (page: Page, crashDumps: string) {
  const reportLastRun = async (): Promise<void> => {
    const module = await takeCrashedModule(crashDumps)
    if (module) captureEvent("The last run ended in a crash", { level: "error", tags: { module } })
  }
  const reportCrash = async (exitCode: number): Promise<void> => {
    for (let count = 0; count < tries; count++) {
      await pause(pauseMs)
      if ((await listDumps(crashDumps)).length > 0) break
    }
    const module = (await takeCrashedModule(crashDumps)) ?? "unknown"
    captureEvent("The window's page crashed", {
      level: "error",
      tags: { module, exit_code: String(exitCode) }
    })
  }
  void reportLastRun()
  yield* listen(page, "render-process-gone", ({ reason, exitCode }) => {
    if (reason === "crashed") void reportCrash(exitCode)
  })
})
