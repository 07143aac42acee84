/*
 * Reads the settings for clients and saves single values to the home's file. Each update goes
 * through `save`, which tells everyone when it worked, and gives back the failures instead of
 * throwing them.
 */
import type { TomlValue } from "smol-toml"
import type { settingsMethods } from "#shared/desktop/agent-runtime/settings.ts"
import { describeRuntime, prAutomationsOf, telemetryOf } from "../home/Settings.ts"
import type { Runtime } from "../sessions/Runtime.ts"
import type { HandlersOf } from "./Handlers.ts"

export const settingsHandlers: HandlersOf<typeof settingsMethods> = {
  "config/read": ({ sessionId }, { sessions, store, settings }) => {
    if (sessionId === undefined) return { runtime: describeRuntime(settings.read()) }
    const live = sessions.find(sessionId)
    if (live) return { runtime: live.describeRuntime() }
    const { details, record } = store.require(sessionId)
    // A stored session sees its folder's settings only if it was trusted.
    const read = settings.read(details.isTrusted ? record.cwd : undefined)
    return { runtime: describeRuntime(read, details) }
  },
  "config/browser_domains/allow": ({ origin }, runtime) => {
    // The text must equal its own origin, so a path or even a closing slash is rejected.
    // `canParse` comes first because `new URL` throws on what it can't read.
    if (!URL.canParse(origin) || new URL(origin).origin !== origin) {
      return { rejected: true, failures: [], reason: `"${origin}" is no origin of a page` }
    }
    const { browser_domains: domains } = runtime.settings.readHome()
    if (domains.includes(origin)) return { failures: [] }
    return { failures: save(runtime, [undefined, "browser_domains"], [...domains, origin]) }
  },
  "config/telemetry/update": ({ enabled }, runtime) => {
    const failures = save(runtime, [undefined, "telemetry"], enabled)
    // Read back after saving, so a failed save shows the value that still holds.
    return { failures, setting: telemetryOf(runtime.settings.readHome()) }
  },
  "config/pr_automations/update": ({ autoFix, autoMerge, archiveOnMerge }, runtime) => {
    const changes = { auto_fix: autoFix, auto_merge: autoMerge, archive_on_merge: archiveOnMerge }
    // Values that weren't sent are skipped. The others are saved one by one, so one can fail while
    // another stands.
    const failures = Object.entries(changes).flatMap(([key, value]) =>
      value === undefined ? [] : save(runtime, ["pull_requests", key], value)
    )
    return { failures, settings: prAutomationsOf(runtime.settings.readHome()) }
  },
  "connector_catalog/refresh": async (_, runtime) => {
    await runtime.reloadServers()
    return {}
  }
}

/** Saves a setting for every process, and gives what kept it from being saved. */
export function save(
  runtime: Runtime,
  path: readonly [table: string | undefined, key: string],
  value: TomlValue
): string[] {
  const failures = runtime.settings.write(path, value)
  if (failures.length === 0) runtime.announce("all", "config/updated", { areas: ["settings"] })
  return failures
}
