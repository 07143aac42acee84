/*
 * Gathers facts about the app and the machine for the diagnostics archive. The process list and
 * the disk may fail or hang without spoiling the rest: a failure of either leaves null in its
 * place, and the process list also has a time limit.
 */
import { statfs } from "node:fs/promises"
import { availableParallelism, freemem, release, totalmem, version } from "node:os"
import { setTimeout as wait } from "node:timers/promises"
import type { App } from "#desktop-shell"
import { startupTimeline } from "../../base/telemetry/index.ts"
import { getLanguage } from "../../base/texts/index.ts"
import { describeAppProcesses, installedDownload } from "../../desktop/shell/index.ts"

const MB = 1024 * 1024
const PROCESSES_LIMIT_MS = 2000

/** The app and the machine that it runs on. Variables of the environment stay out: they hold secrets. */
export async function describeEnvironment(app: App) {
  // Started before the disk is asked, so both run at the same time. The limit of 2 seconds counts
  // only from the race at the end.
  const processes = app.listProcesses().then((all) => describeAppProcesses(all))
  // When this fails, freeDiskMb becomes null. Otherwise free blocks are turned into megabytes:
  // 2,560,000 blocks of 4096 bytes make 10,000.
  const disk = await statfs(app.paths.userData).catch(() => null)
  const { theme, locale } = app.appearance
  return {
    madeAt: new Date().toISOString(),
    app: {
      name: app.name,
      version: app.version,
      isPackaged: app.isPackaged,
      installedAs: installedDownload(),
      runsForSeconds: Math.round(process.uptime()),
      start: startupTimeline.launchContext(),
      language: getLanguage(),
      isOnline: app.isOnline()
    },
    machine: {
      platform: process.platform,
      architecture: process.arch,
      release: release(),
      version: version(),
      processors: availableParallelism(),
      memoryMb: Math.round(totalmem() / MB),
      freeMemoryMb: Math.round(freemem() / MB),
      freeDiskMb: disk && Math.round((disk.bavail * disk.bsize) / MB),
      locale,
      theme,
      desktop: process.env["XDG_CURRENT_DESKTOP"] ?? null,
      displayServer: process.env["XDG_SESSION_TYPE"] ?? null,
      displays: app.displays.map(({ bounds, scaleFactor }) => ({ ...bounds, scaleFactor }))
    },
    // A browser that hangs tells nothing.
    processes: await Promise.race([processes.catch(() => null), wait(PROCESSES_LIMIT_MS, null)])
  }
}
