import { spawn } from "node:child_process"
import { Emitter } from "../Emitter.ts"
import type { Power, PowerEvents } from "../interface/System.ts"
import { Bus } from "./bus/Bus.ts"
import { systemProgram } from "./systemProgram.ts"

const clockStepMs = 5000
/** A busy process is late too, but not by this much. */
const shortestSleepMs = 15_000

const loginService = {
  destination: "org.freedesktop.login1",
  path: "/org/freedesktop/login1",
  interface: "org.freedesktop.login1.Manager"
}
const sessionInterface = "org.freedesktop.login1.Session"
/** Not all of them note a locked screen at the login service. */
const screenSavers = ["gnome", "cinnamon", "mate", "xfce", "freedesktop"].map((desktop) => ({
  destination: `org.${desktop}.ScreenSaver`,
  path: `/org/${desktop}/ScreenSaver`,
  interface: `org.${desktop}.ScreenSaver`
}))

/** Programs that keep the system awake for as long as they run. */
const awakePrograms: Partial<Record<NodeJS.Platform, (reason: string) => readonly string[]>> = {
  linux: (reason) => [
    "systemd-inhibit",
    "--what=idle:sleep",
    "--mode=block",
    `--why=${reason}`,
    "sleep",
    "infinity"
  ],
  darwin: () => ["/usr/bin/caffeinate", "-i", "-w", String(process.pid)],
  win32: () => [
    systemProgram("WindowsPowerShell\\v1.0\\powershell.exe"),
    "-NoProfile",
    "-Command",
    // The system forgets the wish with the process.
    `$api = Add-Type -PassThru -Namespace Oska -Name Power -MemberDefinition '[DllImport("kernel32.dll")] public static extern uint SetThreadExecutionState(uint flags);'; [void]$api::SetThreadExecutionState(2147483649); Wait-Process -Id ${process.pid}`
  ]
}

export class SystemPower extends Emitter<PowerEvents> implements Power {
  async watch(): Promise<void> {
    const isLinux = process.platform === "linux"
    if (isLinux) await this.#followScreenSavers()
    if (!isLinux || !(await this.#followLoginService())) this.#watchClock()
  }

  /** Where no program can do it, the system keeps its habits. */
  keepAwake(reason: string): () => void {
    const [program, ...args] = awakePrograms[process.platform]?.(reason) ?? []
    if (!program) return () => {}
    const holder = spawn(program, args, { stdio: "ignore", windowsHide: true })
    holder.on("error", () => {})
    const release = (): void => void holder.kill()
    process.once("exit", release)
    return () => {
      process.off("exit", release)
      release()
    }
  }

  /** False where there is no such service. */
  async #followLoginService(): Promise<boolean> {
    try {
      const bus = await Bus.connect("system")
      // On a bus that does not know the service, listening alone would succeed.
      await bus.call(loginService, "CanSuspend")
      await bus.listen(loginService, "PrepareForSleep", (isStarting: boolean) => {
        this.emit(isStarting ? "suspend" : "resume")
      })
      await this.#followLock(bus)
      return true
    } catch {
      return false
    }
  }

  /** The desktop notes at the login service that its screen is locked. */
  async #followLock(bus: Bus): Promise<void> {
    try {
      const [path] = await bus.call<[string]>(loginService, "GetSession", "s", ["auto"])
      const session = { ...loginService, path, interface: "org.freedesktop.DBus.Properties" }
      const hear = (
        _: string,
        { LockedHint: isLocked }: { readonly LockedHint?: boolean }
      ): void => {
        if (isLocked !== undefined) this.emit(isLocked ? "lock" : "unlock")
      }
      await bus.listen(session, "PropertiesChanged", hear, sessionInterface)
    } catch {
      // Somebody may run it without a session, such as in a container.
    }
  }

  async #followScreenSavers(): Promise<void> {
    try {
      const bus = await Bus.connect("session")
      const hear = (isActive: boolean) => void this.emit(isActive ? "lock" : "unlock")
      await Promise.all(screenSavers.map((saver) => bus.listen(saver, "ActiveChanged", hear)))
    } catch {
      // Without a desktop there is no screen to lock.
    }
  }

  /** Timers stand still while the computer sleeps, so the clock has jumped when they go on. */
  #watchClock(): void {
    let last = Date.now()
    setInterval(() => {
      const now = Date.now()
      if (now - last > clockStepMs + shortestSleepMs) this.emit("resume")
      last = now
    }, clockStepMs).unref()
  }
}
