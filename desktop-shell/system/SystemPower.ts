import { Emitter } from "../Emitter.ts"
import type { Power } from "../interface/System.ts"
import { Bus } from "./bus/Bus.ts"

const clockStepMs = 5000
/** A busy process is late too, but not by this much. */
const shortestSleepMs = 15_000

const loginService = {
  destination: "org.freedesktop.login1",
  path: "/org/freedesktop/login1",
  interface: "org.freedesktop.login1.Manager"
}

export class SystemPower extends Emitter<{ suspend: []; resume: [] }> implements Power {
  async watch(): Promise<void> {
    const isTold = process.platform === "linux" && (await this.#followLoginService())
    if (!isTold) this.#watchClock()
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
