import { Effect, type ManagedRuntime } from "effect"
import type { App, AppWindow, Preventable } from "#desktop-shell"
import type { SettingsStore } from "../../../base/settings/index.ts"
import { captureEvent, getLogger } from "../../../base/telemetry/index.ts"
import { QuerySync } from "../../../service/query-sync/index.ts"
import { appState } from "./AppState.ts"
import { runQuitStep } from "./runQuitStep.ts"

const areas = { logger: getLogger("lifecycle"), captureEvent }
const saveCopies = Effect.flatMap(QuerySync, ({ save }) => save)

export interface QuitParts {
  readonly app: App
  readonly settings: SettingsStore
  readonly runtime: ManagedRuntime.ManagedRuntime<QuerySync, unknown>
  /** Each may call a quit off, such as to ask about work that is still going on. */
  readonly guards: readonly ((event: Preventable) => void)[]
}

/** Marks the quit that nobody called off, and cleans up before the process ends. */
export function followQuit({ app, settings, runtime, guards }: QuitParts): void {
  app.on("before-quit", (event) => {
    for (const guard of guards) guard(event)
    if (!event.defaultPrevented) appState.setQuitting()
  })
  app.on("will-quit", () => {
    settings.flushPendingWrites()
    // Other services take a while to end, and the process doesn't wait for them.
    runQuitStep(runtime, "query copies", saveCopies, areas)
    runQuitStep(runtime, "services", runtime.disposeEffect, areas)
  })
}

/**
 * The user logs off, or the machine is shut down. The guards are asked in turn whether something has to be saved first:
 * the one that says so goes on from there.
 */
export function followSessionEnd(
  window: AppWindow,
  guards: readonly ((event: Preventable) => boolean)[]
): void {
  window.on("session-end", (event) => {
    if (!guards.some((guard) => guard(event))) appState.markSessionEnding()
  })
}
