import { Emitter } from "../Emitter.ts"
import type { PortalShortcut, ShortcutPortal } from "../interface/GlobalKeys.ts"
import {
  askPortal,
  portal,
  portalToken,
  portalVersion,
  type PortalValues
} from "./bus/askPortal.ts"
import { Bus } from "./bus/Bus.ts"

type BoundShortcut = readonly [id: string, properties: PortalValues]

const shortcuts = portal("GlobalShortcuts")

/** The desktop's portal for global shortcuts, which Wayland desktops have in the place of key grabs. */
export class BusShortcutPortal
  extends Emitter<{ pressed: [id: string]; released: [id: string, heldMs: number | undefined] }>
  implements ShortcutPortal
{
  readonly kind = "portal"
  readonly #bus: Bus
  #session: string | null = null

  /** Null where there is no such portal. `introduce` gives the name of the app's desktop entry. */
  static async find(introduce: () => Promise<string>): Promise<BusShortcutPortal | null> {
    let bus: Bus | undefined
    try {
      bus = await Bus.connect("session")
      await portalVersion(bus, shortcuts)
      // Older portals find out by themselves who is asking.
      const registry = { ...shortcuts, interface: "org.freedesktop.host.portal.Registry" }
      await bus.call(registry, "Register", "sa{sv}", [await introduce(), {}]).catch(() => {})
      const found = new BusShortcutPortal(bus)
      // By the desktop's clock, in milliseconds.
      const pressedAt = new Map<string, bigint>()
      await bus.listen(shortcuts, "Activated", (session: string, id: string, time: bigint) => {
        if (session !== found.#session) return
        pressedAt.set(id, time)
        found.emit("pressed", id)
      })
      await bus.listen(shortcuts, "Deactivated", (session: string, id: string, time: bigint) => {
        if (session !== found.#session) return
        const heldMs = Number(time - (pressedAt.get(id) ?? time))
        // Some desktops have no clock for it, and give the same time twice.
        found.emit("released", id, heldMs > 0 ? heldMs : undefined)
      })
      return found
    } catch {
      bus?.disconnect()
      return null
    }
  }

  private constructor(bus: Bus) {
    super()
    this.#bus = bus
  }

  async bind(wanted: readonly PortalShortcut[]): Promise<readonly string[]> {
    // A session binds once, so that other shortcuts need another session.
    await this.#endSession()
    if (wanted.length === 0) return []
    const created = await this.#ask("CreateSession", "a{sv}", (options) => [
      { ...options, session_handle_token: this.#bus.variant("s", portalToken()) }
    ])
    const session = String(created["session_handle"])
    this.#session = session
    const described = wanted.map(({ id, description, trigger }) => [
      id,
      {
        description: this.#bus.variant("s", description),
        ...(trigger && { preferred_trigger: this.#bus.variant("s", trigger) })
      }
    ])
    const { shortcuts: bound = [] } = await this.#ask(
      "BindShortcuts",
      "oa(sa{sv})sa{sv}",
      (options) => [session, described, "", options]
    )
    return (bound as readonly BoundShortcut[]).map(([id]) => id)
  }

  async #endSession(): Promise<void> {
    const path = this.#session
    this.#session = null
    if (path === null) return
    const session = { ...portal("Session"), path }
    // The desktop may have ended it already.
    await this.#bus.call(session, "Close").catch(() => {})
  }

  async #ask(
    member: string,
    signature: string,
    bodyWith: (options: PortalValues) => unknown[]
  ): Promise<PortalValues> {
    const answer = await askPortal(this.#bus, shortcuts, member, signature, bodyWith)
    if (!answer) throw new Error(`The user refused ${member}`)
    return answer
  }
}
