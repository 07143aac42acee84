import { spawn } from "node:child_process"
import { Emitter } from "../Emitter.ts"
import type { Power } from "../interface/System.ts"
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

export class SystemPower extends Emitter<{ suspend: []; resume: [] }> implements Power {
  async watch(): Promise<void> {
    const isTold = process.platform === "linux" && (await this.#followLoginService())
    if (!isTold) this.#watchClock()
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
      return true
    } catch {
      return false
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
