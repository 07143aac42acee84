import { Bus, busItself } from "./bus/Bus.ts"

const launcher = {
  path: "/com/canonical/unity/launcherentry/1",
  interface: "com.canonical.Unity.LauncherEntry"
}
/** Docks that come later have missed what was told. */
const dockName = "com.canonical.Unity"

/** The number on the app's icon, in docks of Linux desktops. They only listen, so none has to be there. */
export class BusBadge {
  #bus: Promise<Bus> | null = null
  #entry = ""
  #count = 0

  /** `entry` is the name of the app's desktop entry, without the ending. */
  async show(entry: string, count: number): Promise<void> {
    if (count === this.#count) return
    this.#entry = entry
    this.#count = count
    try {
      this.#bus ??= this.#connect()
      this.#tell(await this.#bus)
    } catch {
      // There is no bus, and so no dock that listens.
      this.#bus = null
    }
  }

  async #connect(): Promise<Bus> {
    const bus = await Bus.connect("session")
    const follow = (_name: string, _before: string, owner: string): void => {
      if (owner && this.#count > 0) this.#tell(bus)
    }
    await bus.listen(busItself, "NameOwnerChanged", follow, dockName)
    return bus
  }

  #tell(bus: Bus): void {
    const properties = {
      count: bus.variant("x", BigInt(this.#count)),
      "count-visible": bus.variant("b", this.#count > 0)
    }
    const application = `application://${this.#entry}.desktop`
    bus.tell(launcher, "Update", "sa{sv}", [application, properties])
  }
}
