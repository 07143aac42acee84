/**
 * Runs in a helper before its own script. Only the text of this function gets there, so it uses
 * nothing from outside.
 */
export function watchOver(): void {
  process.on("disconnect", () => process.exit())
  // That listener alone is no reason to stay alive.
  process.channel?.unref()
  process.on("uncaughtExceptionMonitor", (error) => {
    if (process.listenerCount("uncaughtException") > 0) return
    const location = /[^\s(]+:\d+:\d+/.exec(error?.stack ?? "")?.[0] ?? null
    process.send?.(["error", { type: error?.name ?? "Error", location }])
  })
}
