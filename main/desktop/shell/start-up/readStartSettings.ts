const HEADLESS_ARG = "--headless"
/** The system has started the app, and nobody asked for its window. */
export const AUTOSTART_ARG = "--autostart"

/** What this start was asked to do differently, by its arguments and its environment. */
export interface StartSettings {
  /** Runs without a display. */
  readonly isHeadless: boolean
  /** Stays out of sight until somebody asks for the window. */
  readonly startHidden: boolean
  readonly wasLaunchedWithAutostartArg: boolean
  /** Serves the pages from their sources while developing. */
  readonly devServerURL: string | null
  /** Opens the pages to debuggers and to the programs that drive them, on this machine only. */
  readonly remoteDebuggingPort: string | null
  readonly remoteAllowOrigins: readonly string[]
  /** Of the service that collects reports, as "https://KEY@HOST/PROJECT". */
  readonly reporterAddress: string | null
  /** What is measured differently this time, as JSON: by sink and name of the metric. */
  readonly telemetryBudgets: string | null
}

export function readStartSettings(argv: readonly string[], env: NodeJS.ProcessEnv): StartSettings {
  return {
    isHeadless: argv.includes(HEADLESS_ARG),
    startHidden: argv.includes("--hidden"),
    wasLaunchedWithAutostartArg: argv.includes(AUTOSTART_ARG),
    devServerURL: env["OSKA_DEV_SERVER_URL"] || null,
    remoteDebuggingPort: env["OSKA_REMOTE_DEBUGGING_PORT"] || null,
    remoteAllowOrigins: env["OSKA_REMOTE_ALLOW_ORIGINS"]?.split(",").filter(Boolean) ?? [],
    reporterAddress: env["OSKA_REPORTER_ADDRESS"] || null,
    telemetryBudgets: env["OSKA_TELEMETRY_BUDGETS"] || null
  }
}

/** What the next start needs of this one's arguments, when the app restarts: not its link, for one. */
export function argumentsToKeep(argv: readonly string[]): readonly string[] {
  return argv.filter((argument) => argument === HEADLESS_ARG)
}
