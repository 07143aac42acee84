import { randomUUID } from "node:crypto"
import { Emitter } from "../Emitter.ts"
import type { PortalShortcut, ShortcutPortal } from "../interface/GlobalKeys.ts"
import { Bus, type BusObject } from "./bus/Bus.ts"

type Results = Readonly<Record<string, unknown>>
type BoundShortcut = readonly [id: string, properties: Results]

/** The desktop's portal for global shortcuts, which Wayland desktops have in the place of key grabs. */
export class BusShortcutPortal
  extends Emitter<{ pressed: [id: string]; released: [id: string] }>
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
      await bus.call(at("org.freedesktop.DBus.Properties"), "Get", "ss", [shortcuts, "version"])
      // Older portals find out by themselves who is asking.
      const registry = at("org.freedesktop.host.portal.Registry")
      await bus.call(registry, "Register", "sa{sv}", [await introduce(), {}]).catch(() => {})
      const portal = new BusShortcutPortal(bus)
      await bus.listen(at(shortcuts), "Activated", (session: string, id: string) => {
        if (session === portal.#session) portal.emit("pressed", id)
      })
      await bus.listen(at(shortcuts), "Deactivated", (session: string, id: string) => {
        if (session === portal.#session) portal.emit("released", id)
      })
      return portal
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
      { ...options, session_handle_token: this.#bus.variant("s", token()) }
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
    const session = { ...at("org.freedesktop.portal.Session"), path }
    // The desktop may have ended it already.
    await this.#bus.call(session, "Close").catch(() => {})
  }

  /** The answer comes as a signal of an object made for it, after the user has been asked. */
  async #ask(
    member: string,
    signature: string,
    bodyWith: (options: Results) => unknown[]
  ): Promise<Results> {
    const handle = token()
    const sender = this.#bus.name.slice(1).replaceAll(".", "_")
    const path = `/org/freedesktop/portal/desktop/request/${sender}/${handle}`
    const { promise, resolve, reject } = Promise.withResolvers<Results>()
    const stop = await this.#bus.listen(
      { ...at("org.freedesktop.portal.Request"), path },
      "Response",
      (code: number, results: Results) => {
        if (code === 0) resolve(results)
        else reject(new Error(`The desktop did not answer ${member}: ${code}`))
      }
    )
    try {
      const body = bodyWith({ handle_token: this.#bus.variant("s", handle) })
      const [answer] = await Promise.all([
        promise,
        this.#bus.call(at(shortcuts), member, signature, body)
      ])
      return answer
    } finally {
      stop()
    }
  }
}

const shortcuts = "org.freedesktop.portal.GlobalShortcuts"

function at(name: string): BusObject {
  return {
    destination: "org.freedesktop.portal.Desktop",
    path: "/org/freedesktop/portal/desktop",
    interface: name
  }
}

function token(): string {
  return `app_${randomUUID().replaceAll("-", "")}`
}
